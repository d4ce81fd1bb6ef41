export { ConsoleAccountTab as default } from "@/admin/account/ConsoleAccountTab";
