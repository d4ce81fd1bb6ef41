export { FloorScreen as default } from "@/erp/caisse/floor/FloorScreen";
