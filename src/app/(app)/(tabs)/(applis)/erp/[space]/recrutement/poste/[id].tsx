export { JobBoardScreen as default } from "@/erp/recrutement/JobBoardScreen";
