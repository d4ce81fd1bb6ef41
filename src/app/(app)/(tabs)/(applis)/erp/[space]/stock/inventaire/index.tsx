export { Inventory as default } from "@/erp/stock/Inventory";
