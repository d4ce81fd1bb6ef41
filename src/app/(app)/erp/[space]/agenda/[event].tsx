export { EventScreen as default } from "@/erp/agenda/EventScreen";
