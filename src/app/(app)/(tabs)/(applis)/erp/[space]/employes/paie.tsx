export { PayrollScreen as default } from "@/erp/employes/PayrollScreen";
