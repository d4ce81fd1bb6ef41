export { PlannedActivities as default } from "@/erp/crm/PlannedActivities";
