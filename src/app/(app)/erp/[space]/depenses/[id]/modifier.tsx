export { ExpenseEdit as default } from "@/erp/depenses/ExpenseEdit";
