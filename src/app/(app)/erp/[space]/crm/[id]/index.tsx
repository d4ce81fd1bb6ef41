export { LeadDetailScreen as default } from "@/erp/crm/LeadDetailScreen";
