export { TodoDetailScreen as default } from "@/erp/todo/TodoDetailScreen";
