export { ProductDetailScreen as default } from "@/erp/stock/ProductDetailScreen";
