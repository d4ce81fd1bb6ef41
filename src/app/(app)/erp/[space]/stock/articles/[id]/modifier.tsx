export { ProductEdit as default } from "@/erp/stock/ProductEdit";
