export { ExpensesHomeScreen as default } from "@/erp/depenses/ExpensesHomeScreen";
