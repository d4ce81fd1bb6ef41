export { FloorScreen as default } from "@/erp/caisse/FloorScreen";
