export { Pipeline as default } from "@/erp/crm/Pipeline";
