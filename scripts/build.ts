// The browser build, made anew only when something that it is made of has changed.
import { spawnSync } from "node:child_process";
import { existsSync, readdirSync, statSync } from "node:fs";
import { join } from "node:path";

const SOURCES = ["src", "assets", "app.config.ts", "babel.config.js", "metro.config.js", "package-lock.json"];
export const DIST = "dist";

const changedAt = (path: string): number => {
  const entry = statSync(path);
  if (!entry.isDirectory()) return entry.mtimeMs;
  return Math.max(entry.mtimeMs, ...readdirSync(path).map((name) => changedAt(join(path, name))));
};

const isCurrent = (dist: string, sources: string[]) => {
  const index = join(dist, "index.html");
  const builtAt = existsSync(index) ? statSync(index).mtimeMs : 0;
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
        ...process.env,
        CI: "1",
        ...(routes && { TEMBRA_ROUTES: routes, EXPO_NO_TYPESCRIPT_SETUP: "1" }), // or the app's own routes would lose their types
      },
    },
  );
  if (status !== 0) console.error(stdout + stderr);
  return status === 0;
}

if (require.main === module) process.exitCode = buildApp() ? 0 : 1;
