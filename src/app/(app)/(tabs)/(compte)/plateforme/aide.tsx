export { Help as default } from "@/plateforme/help/Help";
