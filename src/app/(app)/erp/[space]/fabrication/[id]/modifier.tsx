export { ProductionEdit as default } from "@/erp/fabrication/ProductionEdit";
