export { AllocationNewScreen as default } from "@/erp/conges/AllocationNewScreen";
