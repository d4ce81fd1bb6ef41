export { EmployeesListScreen as default } from "@/erp/employes/EmployeesListScreen";
