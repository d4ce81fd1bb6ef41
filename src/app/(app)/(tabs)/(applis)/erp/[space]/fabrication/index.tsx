export { ProductionsList as default } from "@/erp/fabrication/ProductionsList";
