export { DayScreen as default } from "@/erp/caisse/day/DayScreen";
