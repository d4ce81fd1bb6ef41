export { VendorBillsList as default } from "@/erp/facturation/InvoicesList";
