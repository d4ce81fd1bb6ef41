export { WeekScreen as default } from "@/erp/feuilles-de-temps/WeekScreen";
