export { DashboardScreen as default } from "@/shell/dashboards/DashboardScreen";
