export { BoardTab as default } from "@/admin/board/BoardTab";
