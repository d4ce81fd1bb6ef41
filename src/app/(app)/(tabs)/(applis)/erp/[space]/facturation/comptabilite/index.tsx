export { Accounting as default } from "@/erp/facturation/Accounting";
