export { LeavesHomeScreen as default } from "@/erp/conges/LeavesHomeScreen";
