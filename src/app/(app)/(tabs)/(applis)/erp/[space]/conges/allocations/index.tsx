export { AllocationsScreen as default } from "@/erp/conges/AllocationsScreen";
