export { SpecificRequest as default } from "@/plateforme/help/SpecificRequest";
