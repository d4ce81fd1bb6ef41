export { InvoiceNew as default } from "@/erp/facturation/InvoiceEdit";
