export { EmployeeEdit as default } from "@/erp/employes/EmployeeEdit";
