import { followConfirmedPayments } from "@/erp/facturation/offlinePayments";

followConfirmedPayments(); // the one thing that a domain registers at start

export { RootLayout as default } from "@/shell/RootLayout";
