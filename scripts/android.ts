// `npm run android`: the Android project in android/, then the app that it builds.
import { spawnSync } from "node:child_process";
import { existsSync, statSync } from "node:fs";
import { join, resolve } from "node:path";

const { env } = process;

/** A phone has no page to take its addresses from: without these nobody could sign in to the app. */
const ADDRESSES: Record<string, RegExp> = {
  TEMBRA_API_URL: /^https:\/\/[^\s?#]+$/, // a path of the API follows it
  TEMBRA_OIDC_ISSUER: /^https:\/\/\S+$/,
  TEMBRA_RETURN_ORIGIN: /^https:\/\/[^\s/?#@]+\/?$/, // a site, and nothing after it
};
const VERSION_CODE_MAX = 2_100_000_000; // no store takes a higher one, and none may ever follow it
const KEYSTORE = ["TEMBRA_KEYSTORE", "TEMBRA_KEYSTORE_PASSWORD", "TEMBRA_KEY_ALIAS"];
const PUBLIC_KEY = `Signed with a key that everybody has: for trying only. Whoever installs it can't be given a real update later, and anybody could give them a false one. The README names the settings of a key of your own (${KEYSTORE[0]}…).`;

const isFile = (path: string) => statSync(path, { throwIfNoEntry: false })?.isFile();
const hasKey = KEYSTORE.some((name) => env[name]);

/** Why no app is built that would be of no use. */
function fault(): string | undefined {
  const unset = Object.keys(ADDRESSES).filter((name) => !ADDRESSES[name]!.test(env[name] ?? ""));
  if (unset.length)
    return `Nobody could sign in to this app: ${unset.join(", ")} must be https addresses, the origin with nothing after it.`;
  if (env.TEMBRA_PUSH_CREDENTIALS && !isFile(env.TEMBRA_PUSH_CREDENTIALS))
    return "Phones would get no notifications: TEMBRA_PUSH_CREDENTIALS names no file.";
  const missing = KEYSTORE.filter((name) => !env[name]);
  if (hasKey && missing.length) return `The app can't be signed: ${missing.join(", ")} is missing.`;
  if (hasKey && !isFile(env.TEMBRA_KEYSTORE!)) return "The app can't be signed: TEMBRA_KEYSTORE names no file.";
  const { TEMBRA_VERSION_CODE: code } = env;
  if (code && !(/^[1-9]\d*$/.test(code) && Number(code) <= VERSION_CODE_MAX))
    return `TEMBRA_VERSION_CODE must be a whole number from 1 to ${VERSION_CODE_MAX}.`;
}

/** For Gradle. Passwords go by the environment: everybody on the machine can read a command line. */
const signing = () => {
  const name = (property: string) => `ORG_GRADLE_PROJECT_android.injected.signing.${property}`;
  return {
    [name("store.file")]: resolve(env.TEMBRA_KEYSTORE!),
    [name("store.password")]: env.TEMBRA_KEYSTORE_PASSWORD,
    [name("key.alias")]: env.TEMBRA_KEY_ALIAS,
    [name("key.password")]: env.TEMBRA_KEY_PASSWORD || env.TEMBRA_KEYSTORE_PASSWORD,
  };
};

function run(command: string, args: string[], cwd?: string, more?: Record<string, string | undefined>): boolean {
  const { status, error } = spawnSync(command, args, { stdio: "inherit", cwd, env: { ...env, CI: "1", ...more } });
  if (error) console.error(`${command}: ${error.message}`);
  return status === 0;
}

/** Not by ./gradlew: many a shell drops variables with a dot in their names, and the public key would be taken. */
const gradle = (args: string[]) =>
  run(
    env.JAVA_HOME ? join(env.JAVA_HOME, "bin/java") : "java",
    ["-jar", "gradle/wrapper/gradle-wrapper.jar", ...args],
    "android",
    hasKey ? signing() : {},
  );

function main(): number {
  const reason = fault();
  if (reason) {
    console.error(`${reason} README.md says what each setting means.`);
    return 1;
  }
  if (!run("npx", ["--no-install", "expo", "prebuild", "--platform", "android", "--no-install", "--clean"])) return 1;
  const sdk = env.ANDROID_HOME ?? env.ANDROID_SDK_ROOT;
  if (!sdk || !existsSync(sdk)) {
    console.error(
      "The Android project is ready in android/. To build it, install the Android SDK (Android Studio brings it) and name its folder in ANDROID_HOME.",
    );
    return 1;
  }
  // The other two processor types are those of emulators.
  if (!gradle(["assembleRelease", "-PreactNativeArchitectures=armeabi-v7a,arm64-v8a"])) return 1;
  console.log("Built: android/app/build/outputs/apk/release/app-release.apk");
  if (!hasKey) console.warn(PUBLIC_KEY);
  return 0;
}

process.exitCode = main();
