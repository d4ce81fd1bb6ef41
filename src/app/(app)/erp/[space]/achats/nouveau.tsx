export { PurchaseNew as default } from "@/erp/achats/PurchaseEdit";
