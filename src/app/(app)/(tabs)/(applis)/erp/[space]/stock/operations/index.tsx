export { OperationsList as default } from "@/erp/stock/OperationsList";
