export { SessionScreen as default } from "@/erp/caisse/SessionScreen";
