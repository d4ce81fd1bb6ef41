import { openBrowserAsync } from "expo-web-browser";
import { BROWSER } from "@/core/auth";
import { config } from "@/core/config";
import { adresseSiteDepuisApp } from "@/core/links/rules";

/** Opens an address in the app's own browser. What can't be opened is ignored. */
export const openPage = (address: string): void => void openBrowserAsync(address, BROWSER).catch(() => undefined);

/** Opens a page of the platform's website. */
export const openWebsite = (path: string): void => openPage(adresseSiteDepuisApp(config.webUrl, path));
