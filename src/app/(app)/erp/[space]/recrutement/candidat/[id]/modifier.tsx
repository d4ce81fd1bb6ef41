export { ApplicantEdit as default } from "@/erp/recrutement/ApplicantEdit";
