export { TeamIncident as default } from "@/admin/incidents/TeamIncident";
