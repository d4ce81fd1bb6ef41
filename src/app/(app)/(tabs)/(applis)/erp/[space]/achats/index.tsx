export { PurchasesList as default } from "@/erp/achats/PurchasesList";
