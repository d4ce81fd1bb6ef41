export { OperationProcess as default } from "@/erp/stock/OperationProcess";
