export { TodoScreen as default } from "@/erp/todo/TodoScreen";
