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

const isCurrent = () => {
  const builtAt = existsSync(join(DIST, "index.html")) ? statSync(join(DIST, "index.html")).mtimeMs : 0;
  return SOURCES.every((source) => changedAt(source) < builtAt);
};

/** False: the build failed, and has said why. */
export function buildApp(): boolean {
  if (isCurrent()) return true;
  console.log("Building the app for the browser…");
  const { status, stdout, stderr } = spawnSync(
    "npx",
    ["--no-install", "expo", "export", "-p", "web", "--output-dir", DIST],
    {
      encoding: "utf8",
      env: { ...process.env, CI: "1" },
    },
  );
  if (status !== 0) console.error(stdout + stderr);
  return status === 0;
}

if (require.main === module) process.exitCode = buildApp() ? 0 : 1;
