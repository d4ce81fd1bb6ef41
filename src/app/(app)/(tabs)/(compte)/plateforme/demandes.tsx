export { MyRequests as default } from "@/plateforme/help/MyRequests";
