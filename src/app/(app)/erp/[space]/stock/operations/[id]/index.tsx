export { OperationDetailScreen as default } from "@/erp/stock/OperationDetailScreen";
