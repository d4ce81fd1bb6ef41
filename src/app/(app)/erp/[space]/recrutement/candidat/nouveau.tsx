export { ApplicantNew as default } from "@/erp/recrutement/ApplicantEdit";
