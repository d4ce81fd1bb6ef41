import Constants from "expo-constants";

/** What differs between builds; `app.config.ts` sets it. */
export type Config = {
  apiUrl: string;
  webUrl: string;
  scheme: string;
  oidcIssuer: string;
  oidcClientId: string;
  oidcRetourOrigine: string | null;
  oidcMvClientId: string | null;
  pushProjectId: string | null; // at the push service; null: none, phones get no notifications
};

const given = (Constants.expoConfig?.extra ?? {}) as Config;
const textOrNull = (value: unknown) => (typeof value === "string" && value !== "" ? value : null);

/** The browser build may name addresses of its own origin ("/api"), so that it works wherever it is served from. */
const absolute = (address: string) =>
  address?.startsWith("/") && typeof location !== "undefined" ? location.origin + address : address;

export const config: Config = {
  ...given,
  apiUrl: absolute(given.apiUrl),
  webUrl: absolute(given.webUrl),
  oidcIssuer: absolute(given.oidcIssuer),
  oidcRetourOrigine: textOrNull(given.oidcRetourOrigine),
  oidcMvClientId: textOrNull(given.oidcMvClientId),
  pushProjectId: textOrNull(given.pushProjectId),
};
