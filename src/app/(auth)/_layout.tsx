export { GroupStack as default } from "@/shell/layouts/GroupStack";
