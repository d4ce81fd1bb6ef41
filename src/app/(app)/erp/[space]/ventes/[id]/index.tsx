export { OrderDetailScreen as default } from "@/erp/ventes/OrderDetailScreen";
