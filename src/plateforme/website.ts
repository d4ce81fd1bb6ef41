import { config } from "@/core/config";
import { adresseSiteDepuisApp } from "@/core/links/rules";
import { openPage } from "@/erp/framework/openOutside";

/** The website, as texts name it. */
export const websiteHost = (): string => new URL(config.webUrl).host;

/** Opens a page of the platform's website. */
export const openWebsite = (path: string): void => openPage(adresseSiteDepuisApp(config.webUrl, path));
