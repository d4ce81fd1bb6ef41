import type { Page } from "@playwright/test";

/** Both steps get the page open. `isFloor`: the same is measured of an empty page, or of a phone with nothing on it. */
export type Measure = {
  name: string;
  /** Milliseconds at most; `floor`: what the empty page took. */
  target: number | ((floor: number) => number);
  /** An address of the app, or a folder of pages beside this file. */
  page: string;
  prepare?(page: Page, isFloor: boolean): Promise<unknown>;
  /** With the processor slowed: the milliseconds. */
  run(page: Page, isFloor: boolean): Promise<number>;
};

export const MEASURES: Measure[] = [
  { name: "the welcome screen's first text", target: (floor) => 1.5 * floor, page: "/bienvenue", run: firstText },
  { name: "a key press in a field", target: 50, page: "/connexion-espace", run: keyPress },
  {
    name: "longest hold while a full cache is read",
    target: 300,
    page: "offline",
    prepare: (page, isFloor) => offline(page, `fillCache(${isFloor ? 0 : 1})`),
    run: (page) =>
      best(3, async () => {
        await page.reload();
        return offline(page, "readCache()");
      }),
  },
  {
    name: "storing a queue of 500 writes",
    target: 20,
    page: "offline",
    run: (page, isFloor) => best(15, () => offline(page, `storeQueue(${isFloor ? 0 : 500})`)),
  },
];

function firstText(page: Page): Promise<number> {
  return best(7, async () => {
    await page.reload();
    return page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          new PerformanceObserver((list) => resolve(list.getEntries()[0]!.startTime)).observe({
            type: "largest-contentful-paint",
            buffered: true,
          });
        }),
    );
  });
}

/** The work until the letter has its place. The wait for the next frame is left out: it depends on this machine. */
async function keyPress(page: Page): Promise<number> {
  await page.getByRole("textbox").first().focus();
  return best(15, async () => {
    await page.evaluate(() => {
      const worked = new Promise((resolve) => {
        const once = { once: true, capture: true };
        addEventListener("keydown", () => performance.mark("key"), once);
        addEventListener(
          "input",
          () => setTimeout(() => resolve(document.body.offsetHeight && performance.measure("work", "key").duration)),
          once,
        );
      });
      Object.assign(globalThis, { worked });
    });
    await page.keyboard.press("a");
    return page.evaluate("worked");
  });
}

/** Calls a function of the page in bench/offline. */
async function offline<Answer>(page: Page, call: string): Promise<Answer> {
  await page.waitForFunction("globalThis.bench");
  return page.evaluate(`bench.${call}`);
}

/** The shortest of several runs: what the others took longer, the browser's start or another program took. */
async function best(times: number, run: () => Promise<number>): Promise<number> {
  const results: number[] = [];
  for (let count = 0; count < times; count++) results.push(await run());
  return Math.min(...results);
}
