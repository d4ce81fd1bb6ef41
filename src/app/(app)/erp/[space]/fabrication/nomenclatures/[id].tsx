export { BomDetailScreen as default } from "@/erp/fabrication/BomDetailScreen";
