export { SitePagesScreen as default } from "@/erp/site-web/SitePagesScreen";
