import { Platform } from "react-native";
import { config } from "@/core/config";

/** Where the browser hands a sign-in's answer back to the app: https links of one origin that the build names. */
export const CHEMINS_RETOUR_OIDC_APP = {
  connexion: "/app/retour/connexion",
  jeton: "/app/retour/jeton",
} as const;
export type CanalRetour = keyof typeof CHEMINS_RETOUR_OIDC_APP;

/** The screen that each return opens. */
const ROUTES: Record<CanalRetour, string> = { connexion: "/auth", jeton: "/raccordement/jeton" };

export class RetourOidcIndisponible extends Error {
  override name = "RetourOidcIndisponible";
  constructor() {
    super("Retours OpenID indisponibles : l'adresse https du site manque à cette version de l'application.");
  }
}

const ORIGIN = /^(https:\/\/[a-z\d](?:[a-z\d.-]*[a-z\d])?)(?::(\d{1,5}))?$/;
const LINK = /^([a-z][a-z\d+.-]*):\/\/([^/?#]*)([^?#]*)(?:\?([^#]*))?(?:#.*)?$/is;

/** "HTTPS://Tembra.cd:443/" → "https://tembra.cd". Null for anything but an https origin. */
export function origineRetourOidcApp(value: unknown): string | null {
  if (typeof value !== "string") return null;
  const [, site, port] = ORIGIN.exec(value.trim().replace(/\/+$/, "").toLowerCase()) ?? [];
  if (!site) return null;
  if (port === undefined || port === "443") return site;
  return Number(port) >= 1 && Number(port) <= 65_535 ? `${site}:${port}` : null;
}

export function adresseRetourOidcApp(origin: unknown, canal: CanalRetour): string | null {
  const site = origineRetourOidcApp(origin);
  return site && site + CHEMINS_RETOUR_OIDC_APP[canal];
}

export const hoteRetourOidcApp = (origin: unknown): string | null =>
  origineRetourOidcApp(origin)?.replace(/^https:\/\/|:\d+$/g, "") ?? null;

function returnIn(link: string, origin: unknown): { canal: CanalRetour; query: string } | null {
  const site = origineRetourOidcApp(origin);
  const [, scheme, authority = "", path, query = ""] = LINK.exec(link.trim()) ?? [];
  if (!site || scheme?.toLowerCase() !== "https" || origineRetourOidcApp(`https://${authority}`) !== site) return null;
  const canal = (["connexion", "jeton"] as const).find((one) => CHEMINS_RETOUR_OIDC_APP[one] === path);
  return canal ? { canal, query } : null;
}

export const canalRetourOidcApp = (link: string, origin: unknown): CanalRetour | null =>
  returnIn(link, origin)?.canal ?? null;

/** The screen that a return opens, with the link's query as it came; null for any other link. */
export function routeRetourOidcApp(link: string, origin: unknown): string | null {
  const found = returnIn(link, origin);
  return found && ROUTES[found.canal] + (found.query && `?${found.query}`);
}

/** The address that the provider is asked to return to. In a browser it is the page's own, which plain http may serve. */
export function redirectionOidc(canal: CanalRetour): string {
  if (Platform.OS === "web") return location.origin + CHEMINS_RETOUR_OIDC_APP[canal];
  const address = adresseRetourOidcApp(config.oidcRetourOrigine, canal);
  if (!address) throw new RetourOidcIndisponible();
  return address;
}

export const routeDuRetourOidc = (link: string): string | null => routeRetourOidcApp(link, config.oidcRetourOrigine);
