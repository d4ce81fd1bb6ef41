export { ProjectsScreen as default } from "@/erp/projets/ProjectsScreen";
