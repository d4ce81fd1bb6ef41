export { HubScreen as default } from "@/erp/caisse/register/HubScreen";
