export { HubScreen as default } from "@/erp/caisse/HubScreen";
