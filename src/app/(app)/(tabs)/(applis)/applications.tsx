export { ApplicationsRedirect as default } from "@/shell/navigation/ApplicationsRedirect";
