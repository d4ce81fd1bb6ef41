export { SaleScreen as default } from "@/erp/caisse/sale/SaleScreen";
