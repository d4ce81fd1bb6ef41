export { OfflineTicketScreen as default } from "@/erp/caisse/offline/OfflineTicketScreen";
