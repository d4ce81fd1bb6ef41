export { AddApps as default } from "@/plateforme/spaces/AddApps";
