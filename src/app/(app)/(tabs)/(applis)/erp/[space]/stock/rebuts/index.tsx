export { ScrapsList as default } from "@/erp/stock/ScrapsList";
