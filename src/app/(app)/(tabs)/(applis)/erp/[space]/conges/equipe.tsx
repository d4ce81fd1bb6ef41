export { TeamCalendarScreen as default } from "@/erp/conges/TeamCalendarScreen";
