import { spawn } from "node:child_process";
import { once } from "node:events";
import { createInterface } from "node:readline";
import { test as base } from "@playwright/test";

export { expect, type Page, type Request, type Route } from "@playwright/test";

/** Each worker has a platform of its own: tests side by side don't see each other's data, clock and faults. */
export const test = base.extend<object, { platform: string }>({
  platform: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads from it what a fixture needs
    async ({}, use) => {
      const server = spawn(process.execPath, ["--import", "tsx", "local-platform/start.ts"], {
        env: { ...process.env, PORT: "0" },
        stdio: ["ignore", "pipe", "inherit"],
      });
      const [told] = await once(createInterface(server.stdout), "line");
      await use(told.match(/http\S+/)[0]);
      server.kill();
    },
    { scope: "worker" },
  ],
  baseURL: ({ platform }, use) => use(platform),
});
