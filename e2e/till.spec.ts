import { signIn as requestsAs } from "../local-platform/client";
import type { CaisseOrder, CaisseOrderRow } from "../src/contract/caisse";
import { doubleTap, inSheet, isKept, restartWithoutNetwork, SPACE, sent, signIn, untilKept, untilStocked } from "./app";
import { controls, expect, type Page, test } from "./test";
import { COUNTER } from "./till";

let gerant: Awaited<ReturnType<typeof requestsAs>>;
let session: number;
test.beforeEach(async ({ baseURL }) => {
  gerant = await requestsAs(baseURL!, "gerant");
  session = (await gerant("GET", `caisse/configs/${COUNTER}`)).body.session.id;
});

/** What the space has of the register's session: the platform is the judge, not the screen. */
const sales = async () => (await gerant("GET", `caisse/sessions/${session}`)).body.orderCount as number;

async function fillCart(page: Page): Promise<void> {
  await signIn(page, "caissier");
  await untilStocked(page);
  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}/vente`);
  const product = page.getByRole("button", { name: /^Ajouter .* n° 2,/ });
  await product.click();
  await product.click();
}
const pay = (page: Page) => page.getByRole("button", { name: /^Encaisser/ }).click();
const confirm = (page: Page) => page.getByRole("button", { name: /^(Valider|Enregistrer la vente) · / });

test("a sale is charged once, however often the button is tapped, and its ticket opens", async ({ page }) => {
  const before = await sales();
  await fillCart(page);
  await pay(page);
  await confirm(page).dblclick();
  await expect(page).toHaveURL(/commande\/\d+.*nouveau=1/);
  expect(await sales()).toBe(before + 1);
  expect(await sent(/caisse\/orders$/)).toEqual([200]);
});

test("a double tap reaches no button of the screen that it opens", async ({ page, context }) => {
  await fillCart(page);
  await context.setOffline(true); // what is due is known at once
  await doubleTap(page, /^Encaisser/);
  await expect(page).toHaveURL(/paiement/); // nothing was charged
  await doubleTap(page, /^Enregistrer la vente/);
  await expect(page).toHaveURL(/ticket-hl/); // with the change to give
  await context.setOffline(false);

  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}`);
  await doubleTap(page, "Nouvelle vente");
  await expect(page.getByText("Panier vide").last()).toBeVisible();
});

test("an amount that comes late can be read before a tap charges it", async ({ page }) => {
  await fillCart(page);
  await controls.fault("orders/preview$", { delay: 1500 }, { method: "POST" });
  await pay(page);
  const touches = await page.waitForFunction(() => {
    const buttons = [...document.querySelectorAll("[role=button]")];
    const charge = buttons.find(({ textContent }) => textContent?.startsWith("Valider · "));
    return charge && getComputedStyle(charge).pointerEvents;
  });
  expect(await touches.jsonValue()).toBe("none");
  await confirm(page).click();
  await expect(page).toHaveURL(/commande\/\d+.*nouveau=1/);
});

test("a register opened since the app started sells without a network", async ({ page, context }) => {
  await controls.do("close-session", { space: SPACE, id: session });
  await signIn(page, "caissier");
  await untilStocked(page);
  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}/ouverture`);
  await expect(page.getByText("Comptez les espèces du tiroir")).toBeVisible();
  await page.getByRole("button", { name: "Ouvrir la session" }).last().click();
  await page.getByRole("button", { name: /^Ajouter .* n° 2,/ }).click();
  await context.setOffline(true);
  await pay(page);
  await confirm(page).click();
  await expect(page).toHaveURL(/ticket-hl/);
});

test("a sale without a network is kept through a restart, and written down once", async ({ page, context }) => {
  const before = await sales();
  await fillCart(page);
  await context.setOffline(true);
  await pay(page);
  await confirm(page).dblclick();
  await expect(page).toHaveURL(/ticket-hl/);

  const bringBack = await restartWithoutNetwork(page, `/erp/${SPACE}/caisse/${COUNTER}/vente`);
  await expect(page.getByText("Panier vide").last()).toBeVisible();
  expect(await sales()).toBe(before);

  await bringBack();
  await expect.poll(sales, { timeout: 15_000 }).toBe(before + 1);
  await page.waitForTimeout(1000);
  expect(await sent(/offline-orders$/)).toEqual([200]);
});

test("the space gets an offline sale as it was made: its number, customer, rounded total and change", async ({
  page,
  context,
}) => {
  test.slow(); // two sales, and a start between them
  const before = await sales();
  await fillCart(page);
  await context.setOffline(true);
  await pay(page);
  await confirm(page).click();
  await expect(page).toHaveURL(/ticket-hl/);
  await context.setOffline(false);
  await expect.poll(sales, { timeout: 15_000 }).toBe(before + 1);

  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}/vente`); // the app starts anew
  await page.getByRole("button", { name: /^Ajouter .* n° 2,/ }).click();
  await context.setOffline(true);
  await page.getByRole("button", { name: /^Panier · / }).click();
  await page.getByRole("button", { name: /^Client/ }).click();
  await page
    .getByRole("radio", { name: /^Amani Bahati/ })
    .first()
    .click();
  await pay(page);
  await page.getByRole("radio", { name: /^50,00/ }).click();
  await confirm(page).click();
  await expect(page).toHaveURL(/ticket-hl/);
  await context.setOffline(false);
  await expect.poll(sales, { timeout: 15_000 }).toBe(before + 2);

  const { items } = (await gerant("GET", `caisse/sessions/${session}/orders?limit=2`)).body;
  expect(items.map(({ reference }: CaisseOrderRow) => Number(reference!.split("-").at(-1)))).toEqual([2, 1]);
  const sale: CaisseOrder = (await gerant("GET", `caisse/orders/${items[0].id}`)).body;
  const due = Math.round(sale.total.amount * 20) / 20;
  expect(due).not.toBe(sale.total.amount); // the register rounds cash to 5 cents
  expect(sale.partner?.name).toBe("Amani Bahati");
  expect(sale.payments[0]!.amount.amount).toBe(50);
  expect(sale.change!.amount).toBeCloseTo(50 - due);
  const review = (await gerant("GET", "offline/review?kind=pos_order")).body;
  expect(review).toMatchObject({ toReview: [], toCheck: [] }); // not even a total that differs by its rounding
});

test("how a sale is paid outlives a moment without the network", async ({ page, context }) => {
  const choice = (name: RegExp) => page.getByRole("radio", { name });
  const payments = async () => {
    await expect(page).toHaveURL(/commande\/\d+.*nouveau=1/);
    const order: CaisseOrder = (await gerant("GET", `caisse/orders/${/commande\/(\d+)/.exec(page.url())![1]}`)).body;
    return order.payments.map(({ method, amount }) => [method, amount.amount]);
  };
  await fillCart(page);
  await pay(page);
  await choice(/^M-Pesa/).click();
  await context.setOffline(true);
  await expect(page.getByText(/^Ce paiement attend le réseau/)).toBeVisible();
  await expect(confirm(page)).toBeDisabled(); // it would be noted as cash
  await context.setOffline(false);
  await confirm(page).click();
  expect(await payments()).toEqual([["M-Pesa", 30.62]]);

  await page.getByRole("button", { name: "Nouvelle vente" }).click();
  await page.getByRole("button", { name: /^Ajouter .* n° 2,/ }).click();
  await pay(page);
  await choice(/^20,00/).click();
  await context.setOffline(true);
  await expect(confirm(page)).toHaveText(/^Enregistrer/);
  await expect(choice(/^20,00/)).toBeChecked();
  await choice(/^50,00/).click();
  await context.setOffline(false);
  await expect(confirm(page)).toHaveText(/^Valider/);
  await confirm(page).click();
  expect(await payments()).toContainEqual(["Espèces", 50]);
});

test("a price that changed since the till was opened is asked for, and stands in the cart from then on", async ({
  page,
}) => {
  await fillCart(page);
  const { writeDate } = (await gerant("GET", "stock/products/2")).body;
  await gerant("PATCH", "stock/products/2", { salePrice: 20, writeDate });
  await pay(page);
  await expect(confirm(page)).toHaveText("Valider · 46,40 $");
  await page.getByRole("button", { name: "Retour" }).last().click();
  await expect(page.getByRole("button", { name: "Encaisser 46,40 $" })).toBeVisible();
  await expect(page.getByRole("button", { name: /^Ajouter .* n° 2, 23,20/ })).toBeVisible();
});

test("an amount that can't be fetched is asked for again", async ({ page }) => {
  await fillCart(page);
  await controls.fault("orders/preview$", "cut", { method: "POST" });
  await pay(page);
  await expect(page.getByText(/^Le montant à payer n'a pas pu être calculé/)).toBeVisible();
  await expect(page.getByRole("button", { name: /^Valider/ })).toBeDisabled();
  await page.getByRole("button", { name: "Réessayer" }).click();
  await expect(confirm(page)).toBeEnabled();
});

test("a sale whose answer is lost is found again, and not charged twice", async ({ page }) => {
  const before = await sales();
  await fillCart(page);
  await pay(page);
  await controls.fault("/caisse/orders$", "lost", { method: "POST" });
  await confirm(page).click();
  await expect.poll(() => sent(/caisse\/orders$/), { timeout: 15_000 }).toEqual([200, 409]);
  await expect(page.getByText(/Rien n'a été envoyé deux fois/)).toBeVisible();
  await expect(page).toHaveURL(/\/commandes$/); // where its ticket is the first
  expect(await sales()).toBe(before + 1);
  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}/vente`);
  await expect(page.getByText("Panier vide").last()).toBeVisible();
});

test("a sale that the space can't tell about is looked for before its cart is charged again", async ({ page }) => {
  await fillCart(page);
  await pay(page);
  await controls.fault("/caisse/orders$", "doubt", { method: "POST" });
  await confirm(page).click();
  await expect(page.getByText(/si elle y est, n'encaissez plus, videz le panier\.$/).last()).toBeVisible({
    timeout: 15_000,
  });
  await expect(confirm(page)).toBeDisabled();
  await page.getByRole("button", { name: "Débloquer le panier" }).last().click();
  await expect(confirm(page)).toBeEnabled();
});

/** As the phone holds it once the sale is begun, and before it lies among the pending sends. */
const markCart = (page: Page) =>
  page.evaluate(async () => {
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((done) => {
        request.onsuccess = () => done(request.result);
      });
    const phone = (await answer(indexedDB.open("tembra"))).transaction("kv", "readwrite").objectStore("kv");
    const name = (await answer(phone.getAllKeys())).find((key) => String(key).startsWith("tembra.carts."))!;
    const carts = JSON.parse(await answer(phone.get(name)));
    for (const kept of Object.values<{ cart: object }>(carts))
      kept.cart = { ...kept.cart, lines: [], queuedSale: crypto.randomUUID(), held: kept.cart };
    await answer(phone.put(JSON.stringify(carts), name));
  });

test("an app that ends while it notes an offline sale gives the cart back, and it is sold once", async ({ page }) => {
  const before = await sales();
  await fillCart(page);
  await untilKept(page, '"qty":2');
  await markCart(page);
  await page.reload();
  await expect(page.getByText(/l'espace ne l'a pas reçue/)).toBeVisible(); // sooner, the phone would ask the cashier
  await page.getByRole("button", { name: "Reprendre le panier" }).click();
  await pay(page);
  await confirm(page).click();
  await expect(page).toHaveURL(/nouveau=1/);
  expect(await sales()).toBe(before + 1);
});

test("a phone that can't read its pending sales says so before it charges, and is asked again", async ({ page }) => {
  await fillCart(page);
  await untilKept(page, '"qty":2');
  await page.addInitScript(() => {
    const { get } = IDBObjectStore.prototype;
    IDBObjectStore.prototype.get = function (key) {
      if (String(key).startsWith("tembra.outbox.") && !("isMended" in window)) throw new Error("unreadable");
      return get.call(this, key);
    };
  });
  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}/paiement`);
  await expect(page.getByText("Le téléphone ne lit pas ses ventes en attente")).toBeVisible();
  await page.evaluate(() => Object.assign(window, { isMended: true }));
  await page.getByRole("button", { name: "Réessayer" }).click();
  await expect(confirm(page)).toBeEnabled({ timeout: 3000 }); // sooner than the phone is asked by itself
});

test("a sign-out takes the cart off the phone, in a run that never opened the till", async ({ page }) => {
  await fillCart(page);
  await untilKept(page, "tembra.carts.");
  await page.goto("/compte");
  await page.getByRole("button", { name: /^Se déconnecter/ }).click();
  await inSheet(page, "Se déconnecter");
  await expect.poll(() => isKept(page, "tembra.carts.")).toBe(false);
});
