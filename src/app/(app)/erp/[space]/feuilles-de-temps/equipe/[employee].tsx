export { MemberWeekScreen as default } from "@/erp/feuilles-de-temps/MemberWeekScreen";
