export { ActivityScreen as default } from "@/shell/activities/ActivityScreen";
