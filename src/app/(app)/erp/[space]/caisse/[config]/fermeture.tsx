export { ClosingScreen as default } from "@/erp/caisse/ClosingScreen";
