export { LeaveNewScreen as default } from "@/erp/conges/LeaveNewScreen";
