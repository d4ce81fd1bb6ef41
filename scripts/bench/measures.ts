import type { Page } from "@playwright/test";
import { signIn } from "../../e2e/app";

/** Both steps get the page open. `isFloor`: the same is measured of an empty page, or of a phone with nothing on it. */
export type Measure = {
  name: string;
  /** Milliseconds at most; `floor`: what the empty page took. */
  target: number | ((floor: number) => number);
  /** An address of the app, or a folder of pages beside this file. */
  page: string;
  /** Run so often, in turns with the empty page, for the middle value: a ratio needs both at the machine's same pace. */
  turns?: number;
  prepare?(page: Page, isFloor: boolean): Promise<unknown>;
  /** With the processor slowed: the milliseconds. */
  run(page: Page, isFloor: boolean): Promise<number>;
};

export const MEASURES: Measure[] = [
  {
    name: "the welcome screen's first text",
    target: (floor) => 1.5 * floor,
    page: "/bienvenue",
    turns: 41,
    run: firstText,
  },
  {
    name: "the home's figures from the phone's copy",
    target: (floor) => Math.min(2500, 1.5 * floor),
    page: "/",
    turns: 15,
    async prepare(page, isFloor) {
      await inSpace(page, isFloor, "");
      await page.waitForTimeout(2000); // the copy is written once a second
    },
    run: (page, isFloor) => (isFloor ? firstText(page) : firstShown(page, "[aria-label^='Ventes du jour']")),
  },
  { name: "a key press in a field", target: 50, page: "/connexion-espace", run: (page) => keyPress(page) },
  {
    name: "a key press in the search of 400 invoices",
    target: 50,
    page: "/",
    prepare: (page, isFloor) => inSpace(page, isFloor, "facturation"),
    run: (page, isFloor) => (isFloor ? none() : keyPress(page, "searchbox")),
  },
  {
    name: "opening the menu",
    target: 150,
    page: "/",
    prepare: (page, isFloor) => inSpace(page, isFloor, "contacts"),
    async run(page, isFloor) {
      if (isFloor) return none();
      return best(5, async () => {
        const took = await tap(page, /^Menu/);
        await page.getByRole("button", { name: "Fermer le menu" }).click();
        await page.getByRole("dialog").waitFor({ state: "hidden" });
        return took;
      });
    },
  },
  {
    name: "a change of tab, to a list",
    target: 150,
    page: "/",
    prepare: (page, isFloor) => inSpace(page, isFloor, "contacts"),
    async run(page, isFloor) {
      if (isFloor) return none();
      return best(5, async () => {
        await page.getByRole("tab", { name: /^Compte/ }).click();
        return tap(page, "Applications", "tab");
      });
    },
  },
  {
    name: "a tap on a row, until its record is there",
    target: 300,
    page: "/",
    prepare: (page, isFloor) => inSpace(page, isFloor, "contacts"),
    async run(page, isFloor) {
      if (isFloor) return none();
      return best(5, async () => {
        const took = await tapUntil(page, /^Amani Lukusa/, "[aria-label='Modifier']");
        await page.getByRole("button", { name: "Retour" }).last().click();
        await page.getByRole("button", { name: "Modifier" }).waitFor({ state: "hidden" });
        return took;
      });
    },
  },
  {
    name: "a frame while 300 rows go by",
    target: 20, // 50 a second
    page: "/",
    async prepare(page, isFloor) {
      await inSpace(page, isFloor, "facturation");
      for (let more = 0; more < 12 && !isFloor; more++) await scroll(page, -9000, 20_000);
    },
    run: (page, isFloor) => (isFloor ? none() : best(3, () => frameTime(page))),
  },
  {
    name: "a frame while 200 products go by",
    target: 20,
    page: "/",
    async prepare(page, isFloor) {
      await picker(page, isFloor);
      for (let more = 0; more < 4 && !isFloor; more++) await page.getByRole("button", { name: "Voir plus" }).tap();
    },
    run: (page, isFloor) => (isFloor ? none() : best(3, () => frameTime(page))),
  },
  {
    name: "a key press in the search of 2,000 products",
    target: 50,
    page: "/",
    prepare: picker,
    run: (page, isFloor) => (isFloor ? none() : keyPress(page, "searchbox")),
  },
  {
    name: "a key press in a form of 99 lines",
    target: 50,
    page: "/",
    prepare: longForm,
    run: (page, isFloor) => (isFloor ? none() : keyPress(page)),
  },
  {
    name: "opening the products over 99 lines",
    target: 100,
    page: "/",
    prepare: longForm,
    async run(page, isFloor) {
      if (isFloor) return none();
      return best(5, async () => {
        const took = await tap(page, "Ajouter un article");
        await page.getByRole("button", { name: /ART-0103/ }).waitFor(); // the sheet grows with its rows
        await page.getByRole("dialog").getByRole("button", { name: "Fermer" }).tap();
        await page.getByRole("dialog").waitFor({ state: "hidden" });
        return took;
      });
    },
  },
  {
    name: "adding the hundredth line",
    target: 100,
    page: "/",
    prepare: longForm,
    run: async (page, isFloor) => {
      if (isFloor) return none();
      return best(5, async () => {
        await page.getByRole("button", { name: "Ajouter un article" }).tap();
        const took = await tapUntil(page, /ART-0103/, "[aria-label^='Modifier ']:nth-child(100)");
        await removeLastLine(page);
        return took;
      });
    },
  },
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

/** An empty page has nothing of the kind. */
const none = async () => 0;
const inSpace = async (page: Page, isFloor: boolean, path: string) => {
  if (!isFloor) await signIn(page, "gerant", path);
  if (!isFloor) await page.waitForLoadState("networkidle");
};

/** The form of an invoice with a hundred lines, less one. */
async function longForm(page: Page, isFloor: boolean): Promise<void> {
  await inSpace(page, isFloor, "facturation/1/modifier");
  if (!isFloor) await removeLastLine(page);
}

async function removeLastLine(page: Page): Promise<void> {
  await page.getByRole("dialog").waitFor({ state: "hidden" });
  await page
    .getByRole("button", { name: /^Modifier / })
    .last()
    .tap();
  await page.getByRole("button", { name: "Retirer la ligne" }).tap();
  await page.getByRole("dialog").waitFor({ state: "hidden" });
}

async function picker(page: Page, isFloor: boolean): Promise<void> {
  await inSpace(page, isFloor, "facturation/nouveau");
  if (!isFloor) await page.getByRole("button", { name: "Ajouter un article" }).tap();
}

/** From a finger's lifting until the next frame is painted. No timer tells that: after a touch, they wait for several frames. */
async function tap(page: Page, name: string | RegExp, role: "button" | "tab" = "button"): Promise<number> {
  const target = page.getByRole(role, { name });
  await target.waitFor();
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
  return page.evaluate("worked");
}

/** From a finger's lifting until the thing is in the page. */
async function tapUntil(page: Page, name: RegExp, selector: string): Promise<number> {
  const target = page.getByRole("button", { name }).first();
  await target.waitFor();
  await page.evaluate((wanted) => {
    const worked = new Promise((resolve) => {
      addEventListener("pointerup", () => performance.mark("tap"), { once: true, capture: true });
      new MutationObserver((_, watch) => {
        if (!document.querySelector(wanted)) return;
        watch.disconnect();
        resolve(document.documentElement.offsetHeight && performance.measure("work", "tap").duration);
      }).observe(document, { childList: true, subtree: true });
    });
    Object.assign(globalThis, { worked });
  }, selector);
  await target.tap();
  return page.evaluate("worked");
}

/** A finger that pulls the list by so many points. */
async function scroll(page: Page, yDistance: number, speed: number): Promise<void> {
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
async function frameTime(page: Page): Promise<number> {
  await page.evaluate(
    "times = []; (function count(time) { times.push(time); next = requestAnimationFrame(count) })(0)",
  );
  await scroll(page, 4000, 3000);
  await scroll(page, -4000, 3000);
  return page.evaluate("cancelAnimationFrame(next); (times.at(-1) - times[1]) / (times.length - 2)");
}

async function firstText(page: Page): Promise<number> {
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
async function firstShown(page: Page, selector: string): Promise<number> {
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
async function keyPress(page: Page, role: "textbox" | "searchbox" = "textbox"): Promise<number> {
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
