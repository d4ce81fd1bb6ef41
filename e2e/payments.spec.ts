import { signIn as requestsAs } from "../local-platform/client";
import { doubleTap, inSheet, restartWithoutNetwork, sent, signIn, untilKept, untilStocked } from "./app";
import { controls, expect, type Page, test } from "./test";

let invoice: { id: number; left: number };

/** An invoice of 100 dollars, validated; the space says what is left to pay. */
test.beforeEach(async ({ baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const lines = [{ label: "Consultation", quantity: 1, priceUnit: 100, taxIds: [] }];
  const { body: draft } = await gerant("POST", "facturation/invoices", { partnerId: 12, lines });
  const { body: posted } = await gerant("POST", `facturation/invoices/${draft.id}/post`, {});
  invoice = { id: posted.id, left: posted.residual.amount };
  expect(invoice.left).toBe(100);
});

const leftInSpace = async (baseURL: string) => {
  const gerant = await requestsAs(baseURL, "gerant");
  return (await gerant("GET", `facturation/invoices/${invoice.id}`)).body.residual.amount;
};
/** How the platform answered each payment of the invoice. */
const paymentsSent = () => sent(/\/(offline-)?payments$/);
const pay = async (page: Page, amount: string) => {
  await page.getByRole("button", { name: "Enregistrer un paiement" }).click();
  await page.getByRole("textbox", { name: "Montant reçu" }).fill(amount);
  await page.getByRole("button", { name: new RegExp(`^Enregistrer ${amount}`) }).click();
};
async function open(page: Page): Promise<void> {
  await signIn(page, "gerant", `facturation/${invoice.id}`);
  await expect(page.getByRole("button", { name: "Enregistrer un paiement" })).toBeVisible();
  await untilStocked(page);
  await untilKept(page, `"facturation","detail",${invoice.id}`);
}
const left = (page: Page, amount: number) =>
  expect(page.getByRole("group", { name: new RegExp(`Reste à payer, .*${amount},00`) })).toBeVisible();

test("a double tap on the invoice's button opens the payment, and books none", async ({ page, baseURL }) => {
  await open(page);
  await doubleTap(page, "Enregistrer un paiement");
  await expect(page.getByRole("button", { name: /^Enregistrer 100/ })).toBeVisible();
  expect(await leftInSpace(baseURL!)).toBe(100);
});

test("a payment without a network waits on the phone, through a restart, and is booked once", async ({
  page,
  context,
  baseURL,
}) => {
  await open(page);
  await context.setOffline(true);
  await pay(page, "60");
  await expect(page.getByText(/gardé sur le téléphone/)).toBeVisible();
  await left(page, 40);
  await expect(page.getByRole("button", { name: "Enregistrer un paiement" })).toBeHidden();

  const bringBack = await restartWithoutNetwork(page);
  await left(page, 40);
  await expect(page.getByText(/attend l'envoi/)).toBeVisible();
  expect(await leftInSpace(baseURL!)).toBe(100);

  await bringBack();
  await expect.poll(() => leftInSpace(baseURL!), { timeout: 15_000 }).toBe(40);
  await expect(page.getByRole("button", { name: "Enregistrer un paiement" })).toBeVisible();
  await left(page, 40);
  expect(await paymentsSent()).toEqual([200]);
});

for (const [paid, rest] of [
  ["60", 40],
  ["100", 0],
] as const)
  test(`when the network goes right after a payment of ${paid} left, the phone doesn't ask for the money again`, async ({
    page,
    context,
  }) => {
    await open(page);
    await context.setOffline(true);
    await pay(page, paid);
    await left(page, rest);
    await controls.fault(`/invoices/${invoice.id}$`, "cut", { method: "GET", times: 50 });
    await context.setOffline(false);
    await expect
      .poll(() => controls.log().then((log) => log.some(({ path }) => path.endsWith("/offline-payments"))))
      .toBe(true);
    await context.setOffline(true);
    await left(page, rest);
  });

test("a payment whose answer is lost is booked once: nothing else can be paid meanwhile, not even after a restart", async ({
  page,
  context,
}) => {
  await open(page);
  await controls.fault("/payments$", "lost", { method: "POST" });
  await pay(page, "40");
  await expect(page.getByText(/ne répond pas/)).toBeVisible();
  const amount = page.getByRole("textbox", { name: "Montant reçu" });
  const again = page.getByRole("button", { name: /^Enregistrer 40/ });
  await expect(amount).not.toBeEditable();
  await context.setOffline(true);
  await expect(again).toBeDisabled();
  await context.setOffline(false);

  await page.reload();
  await page.getByRole("button", { name: "Enregistrer un paiement" }).click();
  await expect(amount).toHaveValue(/^40/);
  await expect(amount).not.toBeEditable();
  await again.click();
  await expect(page.getByText(/Paiement de 40,00.*enregistré/)).toBeVisible();
  expect(await paymentsSent()).toEqual([200, 409]);
});

test("an invoice, from its first line to a part payment", async ({ page, baseURL }) => {
  await signIn(page, "gerant", "facturation");
  await page.getByRole("button", { name: "Nouvelle facture" }).click();
  await page.getByRole("button", { name: /^Client/ }).click();
  await page.getByRole("radio", { name: /Amani/ }).first().click();
  for (const product of [/ART-0102/, /ART-0103/]) {
    await page.getByRole("button", { name: "Ajouter un article" }).click();
    await page.getByRole("button", { name: product }).click();
  }
  await page.getByRole("button", { name: "Enregistrer le brouillon" }).click();
  await page.getByRole("button", { name: "Valider la facture" }).click();
  await inSheet(page, "Valider la facture");
  await expect(page.getByText(/Facture FAC.* validée\./)).toBeVisible();
  await pay(page, "20");
  await expect(page.getByText("Payée en partie").last()).toBeVisible();

  const gerant = await requestsAs(baseURL!, "gerant");
  const { body: made } = await gerant("GET", `facturation/invoices/${page.url().split("/").at(-1)}`);
  expect(made.total.amount - made.residual.amount).toBeCloseTo(20);
  const left = new Intl.NumberFormat("fr", { minimumFractionDigits: 2 }).format(made.residual.amount);
  await expect(page.getByRole("group", { name: new RegExp(`Reste à payer, .*${left}`) })).toBeVisible();
});

test("a payment that the space couldn't book becomes the customer's advance, once", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const clientKey = crypto.randomUUID();
  const capturedAt = new Date().toISOString();
  const taken = { journalId: 1, amount: 31.5, date: capturedAt.slice(0, 10), capturedAt, clientKey };
  const seen = { currency: "USD", residualSeen: 100 };
  await gerant("POST", `facturation/invoices/${invoice.id}/draft`, {});
  await gerant("POST", `facturation/invoices/${invoice.id}/offline-payments`, { ...taken, ...seen }, clientKey);

  await signIn(page, "gerant", "facturation");
  await page.getByRole("button", { name: /^Paiements à revoir/ }).click();
  const amount = page.getByText("31,50 $");
  await expect(amount).toBeVisible();
  await controls.fault("/record$", "lost", { method: "POST" });
  const record = page.getByRole("button", { name: "Enregistrer comme avance du client" }).first();
  await record.click();
  await expect(page.getByText(/ne répond pas/)).toBeVisible();
  await expect(amount).toBeHidden();
  const { items } = (await gerant("GET", "facturation/payments?limit=5")).body;
  expect(items.filter(({ amount }: { amount: { amount: number } }) => amount.amount === 31.5)).toHaveLength(1);
});

test("a long list that was scrolled to its end shows the newest invoices again", async ({ page, baseURL }) => {
  await signIn(page, "gerant", "facturation");
  const rows = page.getByRole("button", { name: /\$/ });
  await rows.first().hover();
  const isReadFrom = async (offset: number) =>
    (await controls.log()).some(({ path }) => path.includes(`/invoices?filter=all&sort=date_desc&offset=${offset}&`));
  const scroll = (distance: number, isThere: () => Promise<boolean>) =>
    expect(async () => {
      await page.mouse.wheel(0, distance);
      expect(await isThere()).toBe(true);
    }).toPass({ timeout: 15_000 });
  await scroll(20_000, () => isReadFrom(330)); // the twelfth page: the first two are let go

  const gerant = await requestsAs(baseURL!, "gerant");
  for (const priceUnit of [71, 72, 73, 74, 75, 76, 77]) {
    const lines = [{ label: "Consultation", quantity: 1, priceUnit, taxIds: [] }];
    await gerant("POST", "facturation/invoices", { partnerId: 12, lines });
  }
  const refresh = page.getByRole("button", { name: "Actualiser" });
  await scroll(-40_000, () => refresh.isVisible());
  await refresh.click();
  await expect(rows.filter({ hasText: "77,00" })).toBeInViewport({ timeout: 10_000 });
});
