export { MySpaces as default } from "@/plateforme/spaces/MySpaces";
