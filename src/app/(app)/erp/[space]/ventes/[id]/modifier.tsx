export { QuotationEdit as default } from "@/erp/ventes/QuotationEdit";
