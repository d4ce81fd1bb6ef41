import type { ExpoConfig } from "expo/config";

// A browser build calls the origin that it came from; a phone needs the whole address.
const { env } = process;

const config: ExpoConfig = {
  name: "Tembra",
  slug: "tembra",
  version: "1.0.0",
  scheme: "tembra",
  orientation: "portrait",
  platforms: ["android", "web"],
  android: { package: "cd.tembra.app", allowBackup: true },
  web: { bundler: "metro", output: "single", name: "Tembra", lang: "fr" },
  plugins: [["expo-router", { root: "src/app", sitemap: false }], "expo-secure-store", "expo-sqlite"],
  experiments: { typedRoutes: true, reactCompiler: true },
  extra: {
    apiUrl: env.TEMBRA_API_URL ?? "/api",
    webUrl: env.TEMBRA_WEB_URL ?? "https://tembra.cd",
    scheme: "tembra",
    oidcIssuer: env.TEMBRA_OIDC_ISSUER ?? "/oidc",
    oidcClientId: env.TEMBRA_OIDC_CLIENT_ID ?? "tembra-app",
    oidcRetourOrigine: env.TEMBRA_RETURN_ORIGIN,
    oidcMvClientId: env.TEMBRA_CARD_CLIENT_ID ?? "tembra-mv",
  },
};
export default config;
