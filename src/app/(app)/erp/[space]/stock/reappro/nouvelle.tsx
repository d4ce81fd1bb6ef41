export { OrderpointNew as default } from "@/erp/stock/OrderpointNew";
