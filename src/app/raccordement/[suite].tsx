export { ReturnRoute as default } from "@/plateforme/returns/ReturnRoute";
