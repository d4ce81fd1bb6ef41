import { followConfirmedPayments } from "@/erp/facturation/offlinePayments";
import "@/plateforme/atStart";

followConfirmedPayments(); // the one thing that a domain registers at start

export { RootLayout as default } from "@/shell/RootLayout";
