export { PurchaseDetailScreen as default } from "@/erp/achats/PurchaseDetailScreen";
