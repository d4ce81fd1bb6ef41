export { SessionScreen as default } from "@/erp/caisse/session/SessionScreen";
