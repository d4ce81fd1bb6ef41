import { spawn } from "node:child_process";
import { once } from "node:events";
import { createInterface } from "node:readline";
import { test as base } from "@playwright/test";
import { controlsOf } from "../local-platform/client";

export { expect, type Locator, type Page, type Request, type Route } from "@playwright/test";

/** Of this worker's platform. */
export let controls: ReturnType<typeof controlsOf>;

/** Each worker has a platform of its own: tests side by side don't see each other's data, clock and faults. */
export const test = base.extend<{ freshPlatform: undefined; otherPhones: undefined }, { platform: string }>({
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
  /** Whatever the tests before did there, each begins with the sample data. */
  freshPlatform: [
    async ({ platform }, use) => {
      controls = controlsOf(platform);
      await controls.reset();
      await use(undefined);
    },
    { auto: true },
  ],
  /**
   * A closed sheet gives the focus back to the field that opened it. A phone doesn't scroll then. The browser would, and
   * take a button from under the finger.
   */
  context: async ({ context }, use) => {
    await context.addInitScript(() => {
      const { focus } = HTMLElement.prototype;
      HTMLElement.prototype.focus = function (options) {
        focus.call(this, { preventScroll: true, ...options });
      };
    });
    await use(context);
  },
  /** A phone that a test left open would go on asking, and what the test does with the answers would fail in the next one. */
  otherPhones: [
    async ({ context: own }, use) => {
      await use(undefined);
      for (const phone of own.browser()!.contexts()) {
        const answered = [phone, ...phone.pages()];
        await Promise.all(answered.map((it) => it.unrouteAll({ behavior: "ignoreErrors" })));
        if (phone !== own) await phone.close();
      }
    },
    { auto: true },
  ],
});
