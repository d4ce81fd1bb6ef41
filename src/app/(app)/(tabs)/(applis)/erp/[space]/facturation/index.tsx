export { InvoicesList as default } from "@/erp/facturation/InvoicesList";
