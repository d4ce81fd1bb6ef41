import "@/erp/caisse/atStart";
import { followConfirmedPayments } from "@/erp/facturation/offlinePayments";
import "@/erp/framework/atStart";
import "@/plateforme/atStart";

followConfirmedPayments();

export { RootLayout as default } from "@/shell/RootLayout";
