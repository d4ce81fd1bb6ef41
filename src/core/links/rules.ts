// Which addresses of the app a link from outside may name, and how the app and the website name each other's pages.

export const ROUTE_APP_ACCUEIL = "/"; // the start, which decides by who is signed in
export const PARAM_DEPUIS = "depuis";
export const DEPUIS_APP = "app";

/** `compte`: needs a signed-in account, so it waits for the sign-in. */
export type LinkDestination = { route: string; compte: boolean };
export type LinkVerdict = { k: "tel_quel" } | { k: "route" | "apres_connexion"; route: string };

const PUBLIC_ROUTES = ["/catalogue", "/demande"];
const ACCOUNT_ROUTES = ["/plateforme/demarrer", "/plateforme/aide", "/plateforme/espaces", "/incidents"];
const ROUTE_OF_WEB_PATH: Record<string, string> = {
  "/applications": "/catalogue",
  "/tarifs": "/catalogue",
  "/demande": "/demande",
  "/demarrer": "/plateforme/demarrer",
  "/documentation": "/plateforme/aide",
  "/mon-espace": "/plateforme/espaces",
  "/mon-espace/incidents": "/incidents",
};

const SCHEME = /^[a-z][a-z\d+.-]*:\/\//i;
const APP_SCHEME = /^tembra(-[a-z\d]{1,16})?:\/\//i;
const RESERVED = /^\/*(auth|raccordement)([/?#]|$)/;
/** The screens that read the link as it came. Nothing may follow in the path: the router would fold "auth/../erp/…". */
const PASSED_ON = /^\/*(auth|raccordement\/[a-z\d-]{1,64})\/?([?#]|$)/;
const SEGMENT = /^[a-z\d-]{1,64}$/;
const INCIDENT = /^\/incidents\/[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/;

const pathOf = (link: string) => link.replace(SCHEME, "/");

export const estLienReserveApp = (link: string): boolean => RESERVED.test(pathOf(link));

export function suiteLienSysteme(link: string): LinkVerdict {
  const isForeign = SCHEME.test(link) && !APP_SCHEME.test(link);
  if (isForeign || PASSED_ON.test(pathOf(link))) return { k: "tel_quel" };
  const { route, compte } = destinationAppDepuisLien(link);
  return { k: compte ? "apres_connexion" : "route", route };
}

export function destinationAppDepuisLien(link: string): LinkDestination {
  const route = cleanPath(pathOf(link));
  if (PUBLIC_ROUTES.includes(route)) return { route, compte: false };
  if (ACCOUNT_ROUTES.includes(route) || INCIDENT.test(route)) return { route, compte: true };
  return { route: ROUTE_APP_ACCUEIL, compte: false };
}

export function routeAppPourCheminWeb(path: string): string {
  const clean = cleanPath(path);
  const known = ROUTE_OF_WEB_PATH[clean];
  if (known) return known;
  if (/^\/applications\/[^/]+$/.test(clean)) return "/catalogue"; // one app's page
  if (!/^\/mon-espace\/incidents\/[^/]+$/.test(clean)) return ROUTE_APP_ACCUEIL;
  const incident = clean.replace("/mon-espace", "");
  return INCIDENT.test(incident) ? incident : "/incidents";
}

/** Android opens the app at the route, or the web address where the app isn't installed. */
export function lienIntentAndroid(link: { route: string; schema: string; paquet: string; repli: string }): string {
  const { route, schema, paquet, repli } = link;
  const fallback = encodeURIComponent(repli);
  return `intent://${route.replace(/^\/+/, "")}#Intent;scheme=${schema};package=${paquet};S.browser_fallback_url=${fallback};end`;
}

/** A page of the website that knows it was opened from the app. */
export function adresseSiteDepuisApp(base: string, path: string): string {
  const [, page = "", fragment = ""] = path.match(/^([^#]*)(#.*)?$/s) ?? [];
  const separator = page.includes("?") ? "&" : "?";
  return `${base.replace(/\/+$/, "")}${page}${separator}${PARAM_DEPUIS}=${DEPUIS_APP}${fragment}`;
}

/** The path without query, fragment and doubled slashes; "/" when a piece isn't a plain word. */
function cleanPath(path: string): string {
  const pieces = path
    .replace(/[?#].*$/s, "")
    .split("/")
    .filter(Boolean);
  return pieces.every((piece) => SEGMENT.test(piece)) ? `/${pieces.join("/")}` : ROUTE_APP_ACCUEIL;
}
