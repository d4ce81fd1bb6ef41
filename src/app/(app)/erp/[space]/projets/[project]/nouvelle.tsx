export { TaskNew as default } from "@/erp/projets/TaskEdit";
