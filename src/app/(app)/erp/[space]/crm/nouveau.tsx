export { LeadNew as default } from "@/erp/crm/LeadEdit";
