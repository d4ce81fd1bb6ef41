export { OfflineTicketScreen as default } from "@/erp/caisse/sale/OfflineTicketScreen";
