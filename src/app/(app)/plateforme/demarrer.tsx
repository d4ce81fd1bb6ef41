export { StartSpace as default } from "@/plateforme/start/StartSpace";
