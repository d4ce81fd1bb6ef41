export { SuppliersList as default } from "@/erp/achats/SuppliersList";
