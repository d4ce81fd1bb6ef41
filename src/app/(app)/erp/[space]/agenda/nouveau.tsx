export { NewEventScreen as default } from "@/erp/agenda/NewEventScreen";
