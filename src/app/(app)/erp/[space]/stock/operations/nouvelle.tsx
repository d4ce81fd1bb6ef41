export { OperationNew as default } from "@/erp/stock/OperationNew";
