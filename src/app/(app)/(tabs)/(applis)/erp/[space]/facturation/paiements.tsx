export { PaymentsList as default } from "@/erp/facturation/PaymentsList";
