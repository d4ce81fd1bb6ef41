export { PaymentScreen as default } from "@/erp/caisse/payment/PaymentScreen";
