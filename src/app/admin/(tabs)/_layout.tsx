export { TeamTabs as default } from "@/shell/layouts/TeamTabs";
