export { ProductionNew as default } from "@/erp/fabrication/ProductionNew";
