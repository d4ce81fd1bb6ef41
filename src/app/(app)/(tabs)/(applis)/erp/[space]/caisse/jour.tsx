export { DayScreen as default } from "@/erp/caisse/DayScreen";
