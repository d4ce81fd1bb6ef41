// `npm run android`: the Android project in android/, then the app that it builds.
import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";

const run = (command: string, args: string[], cwd?: string) =>
  spawnSync(command, args, { stdio: "inherit", cwd, env: { ...process.env, CI: "1" } }).status === 0;

function main() {
  if (!run("npx", ["--no-install", "expo", "prebuild", "--platform", "android", "--no-install", "--clean"])) return 1;
  const sdk = process.env.ANDROID_HOME ?? process.env.ANDROID_SDK_ROOT;
  if (!sdk || !existsSync(sdk)) {
    console.error(
      "The Android project is ready in android/. To build it, install the Android SDK (Android Studio brings it) and name its folder in ANDROID_HOME.",
    );
    return 1;
  }
  if (!run("./gradlew", ["assembleRelease"], "android")) return 1;
  console.log("Built: android/app/build/outputs/apk/release/app-release.apk");
  return 0;
}

process.exitCode = main();
