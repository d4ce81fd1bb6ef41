export { BomsList as default } from "@/erp/fabrication/BomsList";
