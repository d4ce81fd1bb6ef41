export { TicketScreen as default } from "@/erp/caisse/TicketScreen";
