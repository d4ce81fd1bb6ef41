export { MyTasksScreen as default } from "@/erp/projets/MyTasksScreen";
