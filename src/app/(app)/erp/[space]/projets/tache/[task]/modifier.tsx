export { TaskEdit as default } from "@/erp/projets/TaskEdit";
