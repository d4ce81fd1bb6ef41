import type { ExpoConfig } from "expo/config";
import { AndroidConfig, withAndroidManifest } from "expo/config-plugins";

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

/** Without a trace: it isn't the code that is wrong. */
const wrongSetting = (text: string) => Object.assign(new Error(text), { stack: text });

/** Where a sign-in's answer comes back into the app: the https addresses of src/core/auth/returnAddress.ts. */
function returnLinks(origin: string) {
  const site = URL.canParse(origin) ? new URL(origin) : null;
  if (site?.href !== `https://${site?.host}/`)
    throw wrongSetting("TEMBRA_RETURN_ORIGIN must be a site's https address, with nothing after it.");
  const { hostname: host, port } = site;
  return ["/app/retour/connexion", "/app/retour/jeton"].map((path) => ({
    scheme: "https",
    host,
    ...(port && { port }),
    path,
  }));
}

/** A setting that is an address, or a path of the page's own origin. The paths that follow it begin with a slash. */
function addressOf(name: string, otherwise: string): string {
  const address = env[name] || otherwise;
  if (!/^(https?:\/)?\/[^/]/.test(address))
    throw wrongSetting(`${name} must be an address that begins with "https://".`);
  return address.replace(/\/+$/, "");
}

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
    apiUrl: addressOf("TEMBRA_API_URL", "/api"),
    webUrl: addressOf("TEMBRA_WEB_URL", "https://tembra.cd"),
    scheme: "tembra",
    oidcIssuer: addressOf("TEMBRA_OIDC_ISSUER", "/oidc"),
    oidcClientId: env.TEMBRA_OIDC_CLIENT_ID ?? "tembra-app",
    oidcRetourOrigine: env.TEMBRA_RETURN_ORIGIN,
    oidcMvClientId: env.TEMBRA_CARD_CLIENT_ID ?? "tembra-mv",
    pushProjectId: env.TEMBRA_PUSH_PROJECT_ID,
  },
};

export default withAndroidManifest(config, (built) => {
  const { $: activity } = AndroidConfig.Manifest.getMainActivityOrThrow(built.modResults);
  // A Bluetooth scanner that wakes or sleeps changes it: Android would begin the app's screens anew, and empty their forms.
  activity["android:configChanges"] += "|navigation";
  // A store would hide the app from phones without them.
  built.modResults.manifest["uses-feature"] = ["camera", "camera.autofocus"].map((name) => ({
    $: { "android:name": `android.hardware.${name}`, "android:required": "false" },
  }));
  return built;
});
