export { ChatsScreen as default } from "@/erp/discussions/ChatsScreen";
