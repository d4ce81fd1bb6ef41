export { ApplicationsScreen as default } from "@/erp/recrutement/ApplicationsScreen";
