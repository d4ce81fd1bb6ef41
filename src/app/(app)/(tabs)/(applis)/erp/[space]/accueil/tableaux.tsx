export { DashboardsScreen as default } from "@/shell/dashboards/DashboardsScreen";
