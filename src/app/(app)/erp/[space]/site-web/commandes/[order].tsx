export { ShopOrderScreen as default } from "@/erp/site-web/ShopOrderScreen";
