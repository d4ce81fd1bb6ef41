export { PaymentScreen as default } from "@/erp/caisse/sale/PaymentScreen";
