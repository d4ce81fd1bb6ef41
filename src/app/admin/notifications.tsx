export { TeamNotifications as default } from "@/admin/board/TeamNotifications";
