export { ClosingScreen as default } from "@/erp/caisse/session/ClosingScreen";
