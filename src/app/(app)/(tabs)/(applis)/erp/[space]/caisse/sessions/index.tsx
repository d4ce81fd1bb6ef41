export { SessionsScreen as default } from "@/erp/caisse/SessionsScreen";
