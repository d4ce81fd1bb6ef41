export { QuotationNew as default } from "@/erp/ventes/QuotationEdit";
