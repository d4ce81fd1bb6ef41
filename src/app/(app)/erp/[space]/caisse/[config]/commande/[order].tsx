export { TicketScreen as default } from "@/erp/caisse/orders/TicketScreen";
