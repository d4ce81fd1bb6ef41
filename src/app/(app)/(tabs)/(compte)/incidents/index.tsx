export { Incidents as default } from "@/plateforme/incidents/Incidents";
