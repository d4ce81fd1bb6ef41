export { StockHome as default } from "@/erp/stock/StockHome";
