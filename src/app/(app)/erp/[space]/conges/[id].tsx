export { LeaveDetailScreen as default } from "@/erp/conges/LeaveDetailScreen";
