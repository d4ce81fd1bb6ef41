export { AllOrdersScreen as default } from "@/erp/caisse/AllOrdersScreen";
