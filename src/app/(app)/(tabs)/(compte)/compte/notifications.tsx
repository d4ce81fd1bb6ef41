export { NotificationsScreen as default } from "@/shell/inbox/NotificationsScreen";
