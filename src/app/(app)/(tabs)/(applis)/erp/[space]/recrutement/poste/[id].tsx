export { BoardScreen as default } from "@/erp/recrutement/ApplicantBoard";
