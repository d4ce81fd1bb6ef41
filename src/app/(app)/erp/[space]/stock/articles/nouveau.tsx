export { ProductNew as default } from "@/erp/stock/ProductEdit";
