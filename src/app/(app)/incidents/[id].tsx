export { Incident as default } from "@/plateforme/incidents/Incident";
