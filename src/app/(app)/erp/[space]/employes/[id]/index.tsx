export { EmployeeDetailScreen as default } from "@/erp/employes/EmployeeDetailScreen";
