export { SiteWebScreen as default } from "@/erp/site-web/SiteWebScreen";
