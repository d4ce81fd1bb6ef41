export { IncidentsTab as default } from "@/admin/incidents/IncidentsTab";
