export { InvoiceEdit as default } from "@/erp/facturation/InvoiceEdit";
