export { AllOrdersScreen as default } from "@/erp/caisse/orders/AllOrdersScreen";
