export { SpaceDetail as default } from "@/plateforme/spaces/SpaceDetail";
