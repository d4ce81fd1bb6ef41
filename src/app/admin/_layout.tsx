export { aboveTabs as unstable_settings, GroupStack as default } from "@/shell/layouts/GroupStack";
