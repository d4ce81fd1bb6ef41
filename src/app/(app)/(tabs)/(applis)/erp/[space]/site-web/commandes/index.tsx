export { ShopOrdersScreen as default } from "@/erp/site-web/ShopOrdersScreen";
