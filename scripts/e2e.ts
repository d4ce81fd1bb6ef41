// The end-to-end tests; what follows is for Playwright: `npm run e2e -- signIn --headed`.
import { spawnSync } from "node:child_process";
import { findBrowser } from "./browser";
import { buildApp } from "./build";

function main() {
  if (!buildApp()) return 1;
  const browser = findBrowser();
  const env = { ...process.env, ...(browser && { CHROMIUM: browser }) };
  const command = ["--no-install", "playwright", "test", ...process.argv.slice(2)];
  return spawnSync("npx", command, { stdio: "inherit", env }).status ?? 1;
}

process.exitCode = main();
