export { SessionsScreen as default } from "@/erp/caisse/session/SessionsScreen";
