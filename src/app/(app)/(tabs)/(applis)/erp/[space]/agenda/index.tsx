export { AgendaScreen as default } from "@/erp/agenda/AgendaScreen";
