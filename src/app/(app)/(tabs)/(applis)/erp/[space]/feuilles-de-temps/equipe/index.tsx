export { TeamWeekScreen as default } from "@/erp/feuilles-de-temps/TeamWeekScreen";
