export { InvoiceDetailScreen as default } from "@/erp/facturation/InvoiceDetailScreen";
