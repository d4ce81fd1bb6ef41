export { ExpenseDetailScreen as default } from "@/erp/depenses/ExpenseDetailScreen";
