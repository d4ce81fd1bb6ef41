export { Catalog as default } from "@/plateforme/catalogue/Catalog";
