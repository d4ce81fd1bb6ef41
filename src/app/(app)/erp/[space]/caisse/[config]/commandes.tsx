export { SessionOrdersScreen as default } from "@/erp/caisse/SessionOrdersScreen";
