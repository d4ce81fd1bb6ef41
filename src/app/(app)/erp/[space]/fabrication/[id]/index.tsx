export { ProductionDetailScreen as default } from "@/erp/fabrication/ProductionDetailScreen";
