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
    prepare: (page, isFloor) => page.evaluate(`bench.fillCache(${isFloor ? 0 : 1})`),
    run: (page) =>
      median(3, async () => {
        await page.reload();
        await page.waitForFunction("globalThis.bench");
        return page.evaluate("bench.readCache()");
      }),
  },
  {
    name: "storing a queue of 500 writes",
    target: 20,
    page: "offline",
    run: (page, isFloor) => median(15, () => page.evaluate(`bench.storeQueue(${isFloor ? 0 : 500})`)),
  },
];

function firstText(page: Page): Promise<number> {
  return median(7, async () => {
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

/** From the key to the picture that shows its letter. */
async function keyPress(page: Page): Promise<number> {
  await page.getByRole("textbox").first().focus();
  return median(15, async () => {
    const shown = page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          const options = { once: true, capture: true };
          addEventListener(
            "keydown",
            ({ timeStamp }) => requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp))),
            options,
          );
        }),
    );
    await page.keyboard.press("a");
    return shown;
  });
}

/** The middle one of several runs: the first ones warm the browser up, and the machine does other things too. */
async function median(times: number, run: () => Promise<number>): Promise<number> {
  const results: number[] = [];
  for (let count = 0; count < times; count++) results.push(await run());
  return results.sort((one, other) => one - other)[Math.floor(times / 2)]!;
}
