// Finds a Chromium for the end-to-end tests, or installs one, and prints where it lies.
import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable"];

const onPath = () =>
  (process.env.PATH ?? "")
    .split(delimiter)
    .flatMap((folder) => NAMES.map((name) => join(folder, name)))
    .find(existsSync);

const succeeds = (command: string, args: string[]) =>
  spawnSync(command, args, { stdio: ["ignore", "ignore", "inherit"] }).status === 0;

/** Debian's own package, which only root can install. */
function fromDebian(): string | undefined {
  const isRoot = process.getuid?.() === 0;
  if (!isRoot || !existsSync("/usr/bin/apt-get")) return undefined;
  succeeds("apt-get", ["update", "-qq"]);
  succeeds("apt-get", ["install", "-y", "-qq", "--no-install-recommends", "chromium"]);
  return onPath();
}

/** Undefined: Playwright's own download is there, and it finds that by itself. */
export function findBrowser(): string | undefined {
  const found = process.env.CHROMIUM || onPath() || fromDebian();
  if (found) return found;
  if (!succeeds("npx", ["--no-install", "playwright", "install", "chromium"]))
    throw new Error("No Chromium found: install one, or name it in CHROMIUM.");
  return undefined;
}
