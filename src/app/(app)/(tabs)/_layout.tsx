export { SpaceTabs as default } from "@/shell/layouts/SpaceTabs";
