export { PurchaseEdit as default } from "@/erp/achats/PurchaseEdit";
