export { ApplicantDetailScreen as default } from "@/erp/recrutement/ApplicantDetailScreen";
