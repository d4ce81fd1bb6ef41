export { TaskDetailScreen as default } from "@/erp/projets/TaskDetailScreen";
