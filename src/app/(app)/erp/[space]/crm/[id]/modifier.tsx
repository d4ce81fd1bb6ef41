export { LeadEdit as default } from "@/erp/crm/LeadEdit";
