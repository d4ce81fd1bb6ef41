export { OpeningScreen as default } from "@/erp/caisse/session/OpeningScreen";
