import type { Page } from "@playwright/test";
import { rest, signIn } from "../../e2e/app";
import { signIn as requestsAs } from "../../local-platform/client";
import { best, firstShown, firstText, frameTime, keyPress, scroll, tap, tapUntil } from "./timing";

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
    target: (floor) => 1.75 * floor,
    page: "/bienvenue",
    turns: 41,
    run: firstText,
  },
  {
    name: "the home's figures from the phone's copy",
    target: (floor) => Math.min(2500, 3.5 * floor),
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
    name: "a tap on a product, until its line shows",
    target: 100,
    page: "/",
    prepare: fullCart,
    async run(page, isFloor) {
      if (isFloor) return none();
      let lines = CART_LINES;
      return best(5, async () => {
        lines += 1;
        return tapUntil(page, NOT_IN_CART, `[aria-label='Panier · ${lines} articles']`, true);
      });
    },
  },
  {
    name: '"Encaisser", until the payment is there',
    target: 300,
    page: "/",
    prepare: fullCart,
    async run(page, isFloor) {
      if (isFloor) return none();
      return best(5, async () => {
        const took = await tapUntil(page, /^Encaisser/, "[aria-label='Moyen de paiement']");
        await page.getByRole("button", { name: "Retour" }).last().click();
        await page.getByRole("radiogroup", { name: "Moyen de paiement" }).waitFor({ state: "hidden" });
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
  await rest(page);
}

const TILL_PRODUCTS = 2000;
const CART_LINES = 30;
const NOT_IN_CART = /^Ajouter .*\$$/; // one with a price of its own

/** The till with many products, and many lines in the cart. */
async function fullCart(page: Page, isFloor: boolean): Promise<void> {
  if (isFloor) return;
  await fillTill(new URL(page.url()).origin);
  await inSpace(page, isFloor, "caisse/1/vente");
  for (let lines = 1; lines <= CART_LINES; lines++) {
    await page.getByRole("button", { name: NOT_IN_CART }).first().tap();
    await page.getByRole("button", { name: new RegExp(`^Panier · ${lines} article`) }).waitFor();
  }
}

/** It sells but a part of the space's products: these are made for it. */
async function fillTill(origin: string): Promise<void> {
  const gerant = await requestsAs(origin, "gerant");
  const { products } = (await gerant("GET", "caisse/configs/1/catalog")).body;
  for (let count = products.length; count < TILL_PRODUCTS; count++)
    await gerant("POST", "stock/products", { name: `Article ${count}`, salePrice: 3, availableInPos: true });
}

async function picker(page: Page, isFloor: boolean): Promise<void> {
  await inSpace(page, isFloor, "facturation/nouveau");
  if (!isFloor) await page.getByRole("button", { name: "Ajouter un article" }).tap();
}

/** Calls a function of the page in bench/offline. */
async function offline<Answer>(page: Page, call: string): Promise<Answer> {
  await page.waitForFunction("globalThis.bench");
  return page.evaluate(`bench.${call}`);
}
