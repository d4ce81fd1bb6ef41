export { JobsScreen as default } from "@/erp/recrutement/JobsScreen";
