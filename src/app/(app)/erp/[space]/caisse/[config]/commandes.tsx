export { SessionOrdersScreen as default } from "@/erp/caisse/orders/SessionOrdersScreen";
