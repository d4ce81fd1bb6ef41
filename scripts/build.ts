// The browser build, made anew only when something that it is made of has changed.
import { spawnSync } from "node:child_process";
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import config from "../app.config";

const SOURCES = ["src", "assets", "app.config.ts", "babel.config.js", "metro.config.js", "package-lock.json"];
export const DIST = "dist";

const changedAt = (path: string): number => {
  const entry = statSync(path);
  if (!entry.isDirectory()) return entry.mtimeMs;
  return Math.max(entry.mtimeMs, ...readdirSync(path).map((name) => changedAt(join(path, name))));
};

/** The settings that are written into the code, and where a build notes its own. */
const isPublic = ([name]: [string, unknown]) => name.startsWith("EXPO_PUBLIC_");
const SETTINGS = JSON.stringify([config.extra, Object.entries(process.env).filter(isPublic).sort()]);
const noteIn = (dist: string) => join(dist, "settings.json");

const isCurrent = (dist: string, sources: string[]) => {
  const note = noteIn(dist);
  if (!existsSync(note) || readFileSync(note, "utf8") !== SETTINGS) return false;
  const builtAt = statSync(note).mtimeMs;
  return sources.every((source) => changedAt(source) < builtAt);
};

/** False: the build failed, and has said why. `routes`: a folder of other pages than the app's. */
export function buildApp(dist = DIST, routes?: string): boolean {
  if (isCurrent(dist, routes ? [...SOURCES, routes] : SOURCES)) return true;
  console.log(`Building ${routes ?? "the app"} for the browser…`);
  const { status, stdout, stderr } = spawnSync(
    "npx",
    ["--no-install", "expo", "export", "-p", "web", "--output-dir", dist],
    {
      encoding: "utf8",
      env: {
        TEMBRA_WEB_URL: "/site", // of the local platform
        ...process.env,
        CI: "1",
        ...(routes && { TEMBRA_ROUTES: routes, EXPO_NO_TYPESCRIPT_SETUP: "1" }), // or the app's own routes would lose their types
      },
    },
  );
  if (status === 0) writeFileSync(noteIn(dist), SETTINGS);
  else console.error(stdout + stderr);
  return status === 0;
}

if (require.main === module) process.exitCode = buildApp() ? 0 : 1;
