export { ExpenseNew as default } from "@/erp/depenses/ExpenseEdit";
