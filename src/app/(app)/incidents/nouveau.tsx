export { NewIncident as default } from "@/plateforme/incidents/NewIncident";
