export { OrdersList as default } from "@/erp/ventes/OrdersList";
