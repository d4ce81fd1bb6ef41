export { OpeningScreen as default } from "@/erp/caisse/OpeningScreen";
