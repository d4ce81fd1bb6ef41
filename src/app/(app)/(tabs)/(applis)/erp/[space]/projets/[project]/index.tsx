export { ProjectBoardScreen as default } from "@/erp/projets/ProjectBoardScreen";
