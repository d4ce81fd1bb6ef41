// `npm run bench`: how long the app keeps a cheap phone busy, beside an empty page built the same way.
// `npm run bench -- key cache` takes only the measures that are named so.
import { type Browser, chromium, type Page } from "@playwright/test";
import { startPlatform } from "../local-platform/server";
import { MEASURES, type Measure } from "./bench/measures";
import { findBrowser } from "./browser";
import { buildApp, DIST } from "./build";

const SLOWED = 6; // times slower than this machine
const SETTLING = 300; // milliseconds for a page to end what it does after the measure

/** The app, or a folder of bench/ in its place. */
async function serve(folder?: string): Promise<string> {
  const dist = folder ? `dist-bench/${folder}` : DIST;
  if (!buildApp(dist, folder && `scripts/bench/${folder}`)) throw new Error("The build failed.");
  process.env.APP_DIST = dist;
  return (await startPlatform(0)).origin;
}

async function open({ prepare }: Measure, browser: Browser, address: string, isFloor: boolean): Promise<Page> {
  const baseURL = new URL(address).origin;
  const page = await browser.newPage({
    baseURL,
    viewport: { width: 390, height: 844 },
    locale: "fr-CD",
    hasTouch: true,
  });
  await page.goto(address);
  await prepare?.(page, isFloor);
  return page;
}

/** Only meanwhile: a slowed page keeps a processor busy, which the other page would feel. */
async function slowed(page: Page, run: () => Promise<number>): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send("Emulation.setCPUThrottlingRate", { rate: SLOWED });
  const took = await run();
  await devtools.send("Emulation.setCPUThrottlingRate", { rate: 1 });
  await devtools.detach();
  await page.waitForTimeout(SETTLING);
  return took;
}

const middle = (values: number[]) => values.sort((one, other) => one - other)[values.length >> 1]!;

async function take({ run, turns = 1 }: Measure, empty: Page, page: Page) {
  const floors: number[] = [];
  const times: number[] = [];
  for (let turn = 0; turn < turns; turn++) {
    floors.push(await slowed(empty, () => run(empty, true)));
    times.push(await slowed(page, () => run(page, false)));
  }
  await Promise.all([empty.close(), page.close()]);
  return { floor: middle(floors), took: middle(times) };
}

const lineOf = (mark: string, name: string, ...cells: string[]) =>
  `${mark} ${name.padEnd(42)}${cells.map((cell) => cell.padStart(10)).join("")}`;
const ms = (value: number) => `${Math.round(value)} ms`;

async function main() {
  const words = process.argv.slice(2);
  const wanted = MEASURES.filter(({ name }) => !words.length || words.some((word) => name.includes(word)));
  const sites: Record<string, string> = { empty: await serve("empty") };
  for (const { page } of wanted) if (!page.startsWith("/")) sites[page] ??= await serve(page);
  const app = await serve(); // last: the platform holds one state, and the app needs it
  const browser = await chromium.launch({ executablePath: findBrowser() });
  let isGood = true;
  console.log(lineOf(" ", `processor slowed ${SLOWED} times`, "took", "at most", "empty"));
  for (const measure of wanted) {
    const site = sites[measure.page];
    const empty = await open(measure, browser, site ?? sites.empty!, true);
    const page = await open(measure, browser, site ?? app + measure.page, false);
    const { floor, took } = await take(measure, empty, page);
    const limit = typeof measure.target === "number" ? measure.target : measure.target(floor);
    isGood &&= took <= limit;
    console.log(lineOf(took <= limit ? "✓" : "✗", measure.name, ms(took), ms(limit), ms(floor)));
  }
  await browser.close();
  process.exit(isGood ? 0 : 1); // the platforms would run on
}

void main();
