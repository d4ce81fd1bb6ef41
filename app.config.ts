import type { ExpoConfig } from "expo/config";

// A browser build calls the origin that it came from; a phone needs the whole address.
const { env } = process;

/** The faces of src/ui/theme.ts: a file's name is the face's name, so Android needs no loading code. */
const fontFiles = [
  "unbounded/600SemiBold/Unbounded_600SemiBold",
  "instrument-sans/400Regular/InstrumentSans_400Regular",
  "instrument-sans/500Medium/InstrumentSans_500Medium",
  "instrument-sans/600SemiBold/InstrumentSans_600SemiBold",
  "jetbrains-mono/500Medium/JetBrainsMono_500Medium",
].map((file) => `node_modules/@expo-google-fonts/${file}.ttf`);

/** Where a sign-in's answer comes back into the app: the https addresses of src/core/auth/returnAddress.ts. */
function returnLinks(origin: string) {
  const { hostname: host, port, href } = new URL(origin);
  if (href !== `https://${host}${port && `:${port}`}/`)
    throw new Error("TEMBRA_RETURN_ORIGIN must be a site's https address, with nothing after it.");
  return ["/app/retour/connexion", "/app/retour/jeton"].map((path) => ({
    scheme: "https",
    host,
    ...(port && { port }),
    path,
  }));
}

/** The paths that follow it begin with a slash. */
const baseOf = (address: string) => address.replace(/\/+$/, "");

const config: ExpoConfig = {
  name: "Tembra",
  slug: "tembra",
  version: "1.0.0",
  scheme: "tembra",
  orientation: "portrait",
  icon: "./assets/icon.png",
  platforms: ["android", "web"],
  android: {
    package: "cd.tembra.app",
    versionCode: Number(env.TEMBRA_VERSION_CODE || 1),
    blockedPermissions: ["android.permission.SYSTEM_ALERT_WINDOW"], // the template's, for its developer menu
    allowBackup: true,
    googleServicesFile: env.TEMBRA_PUSH_CREDENTIALS,
    intentFilters: env.TEMBRA_RETURN_ORIGIN
      ? [
          {
            action: "VIEW",
            autoVerify: true,
            category: ["BROWSABLE", "DEFAULT"],
            data: returnLinks(env.TEMBRA_RETURN_ORIGIN),
          },
        ]
      : [],
    adaptiveIcon: { foregroundImage: "./assets/icon-foreground.png", backgroundColor: "#13519D" },
  },
  web: { bundler: "metro", output: "single", name: "Tembra", lang: "fr", favicon: "./assets/icon.png" },
  plugins: [
    ["expo-router", { root: env.TEMBRA_ROUTES ?? "src/app", sitemap: false }],
    ["expo-font", { fonts: fontFiles }],
    ["expo-splash-screen", { image: "./assets/icon-foreground.png", imageWidth: 220, backgroundColor: "#13519D" }],
    ["expo-camera", { microphonePermission: false, recordAudioAndroid: false }],
    ["expo-image-picker", { microphonePermission: false }],
    ["expo-notifications", { icon: "./assets/notification.png", color: "#13519D" }],
    "expo-secure-store",
    "expo-sqlite",
  ],
  experiments: { typedRoutes: !env.TEMBRA_ROUTES, reactCompiler: true },
  extra: {
    apiUrl: baseOf(env.TEMBRA_API_URL ?? "/api"),
    webUrl: env.TEMBRA_WEB_URL ?? "https://tembra.cd",
    scheme: "tembra",
    oidcIssuer: baseOf(env.TEMBRA_OIDC_ISSUER ?? "/oidc"),
    oidcClientId: env.TEMBRA_OIDC_CLIENT_ID ?? "tembra-app",
    oidcRetourOrigine: env.TEMBRA_RETURN_ORIGIN,
    oidcMvClientId: env.TEMBRA_CARD_CLIENT_ID ?? "tembra-mv",
    pushProjectId: env.TEMBRA_PUSH_PROJECT_ID,
  },
};
export default config;
