export { applis as unstable_settings, TabStack as default } from "@/shell/layouts/TabStack";
