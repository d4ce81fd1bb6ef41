export { ProductsList as default } from "@/erp/stock/ProductsList";
