export { AllocationDetailScreen as default } from "@/erp/conges/AllocationDetailScreen";
