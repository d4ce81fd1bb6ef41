export { EmployeeNew as default } from "@/erp/employes/EmployeeEdit";
