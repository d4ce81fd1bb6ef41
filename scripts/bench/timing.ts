// How long the page works on what a finger or a key asks of it, in milliseconds.
import type { Page } from "@playwright/test";
import { rest } from "../../e2e/app";
import { phoneClock, within } from "../../src/core/async";

const LONGEST = 30_000; // milliseconds
/** What `worked` in the page comes to. */
async function timeOfWork(page: Page): Promise<number> {
  const took = await within(phoneClock, LONGEST, page.evaluate<number>("worked"));
  if (took === undefined) throw new Error(`Nothing came of it within ${LONGEST / 1000} s.`);
  return took;
}

/** From a finger's lifting until the next frame is painted. No timer tells that: after a touch, they wait for several frames. */
export async function tap(page: Page, name: string | RegExp, role: "button" | "tab" = "button"): Promise<number> {
  const target = page.getByRole(role, { name });
  await target.waitFor();
  await rest(page);
  await page.evaluate(() => {
    const worked = new Promise((resolve) => {
      addEventListener("pointerup", () => performance.mark("tap"), { once: true, capture: true });
      addEventListener(
        "click",
        () =>
          requestAnimationFrame(() =>
            scheduler.postTask(() => resolve(performance.measure("work", "tap").duration), {
              priority: "user-blocking",
            }),
          ),
        { once: true, capture: true },
      );
    });
    Object.assign(globalThis, { worked });
  });
  await target.tap();
  return timeOfWork(page);
}

/** From a finger's lifting until the thing is in the page, or in the next frame that is painted. */
export async function tapUntil(page: Page, name: RegExp, selector: string, isPainted = false): Promise<number> {
  const target = page.getByRole("button", { name }).first();
  await target.waitFor();
  await rest(page);
  await page.evaluate(
    ([wanted, waitsForFrame]) => {
      const worked = new Promise((resolve) => {
        addEventListener("pointerup", () => performance.mark("tap"), { once: true, capture: true });
        new MutationObserver((_, watch) => {
          if (!document.querySelector(wanted)) return;
          watch.disconnect();
          if (!waitsForFrame)
            return resolve(document.documentElement.offsetHeight && performance.measure("work", "tap").duration);
          requestAnimationFrame(() =>
            scheduler.postTask(() => resolve(performance.measure("work", "tap").duration), {
              priority: "user-blocking",
            }),
          );
        }).observe(document, { childList: true, subtree: true });
      });
      Object.assign(globalThis, { worked });
    },
    [selector, isPainted] as const,
  );
  await target.tap();
  return timeOfWork(page);
}

/** A finger that pulls the list by so many points. */
export async function scroll(page: Page, yDistance: number, speed: number): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send("Input.synthesizeScrollGesture", {
    x: 195,
    y: 600,
    yDistance,
    speed,
    gestureSourceType: "touch",
  });
  await devtools.detach();
}

/** Milliseconds between two frames of a list that is pulled up and down. */
export async function frameTime(page: Page): Promise<number> {
  await page.evaluate(
    "times = []; (function count(time) { times.push(time); next = requestAnimationFrame(count) })(0)",
  );
  await scroll(page, 4000, 3000);
  await scroll(page, -4000, 3000);
  return page.evaluate("cancelAnimationFrame(next); (times.at(-1) - times[1]) / (times.length - 2)");
}

export async function firstText(page: Page): Promise<number> {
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
}

/** From the start of the page until the thing is in it. */
export async function firstShown(page: Page, selector: string): Promise<number> {
  await page.reload({ waitUntil: "commit" });
  return page.evaluate(
    (wanted) =>
      new Promise<number>((resolve) => {
        new MutationObserver((_, watch) => {
          if (!document.querySelector(wanted)) return;
          watch.disconnect();
          resolve(document.documentElement.offsetHeight && performance.mark("shown").startTime);
        }).observe(document, { childList: true, subtree: true });
      }),
    selector,
  );
}

/** The work until the letter has its place. The wait for the next frame is left out: it depends on this machine. */
export async function keyPress(page: Page, role: "textbox" | "searchbox" = "textbox"): Promise<number> {
  await page.getByRole(role).last().focus(); // of several, the screen on top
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
    return timeOfWork(page);
  });
}

/** The shortest of several runs: what the others took longer, the browser's start or another program took. */
export async function best(times: number, run: () => Promise<number>): Promise<number> {
  const results: number[] = [];
  for (let count = 0; count < times; count++) results.push(await run());
  return Math.min(...results);
}
