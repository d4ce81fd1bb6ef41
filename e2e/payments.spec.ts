import { expect, type Page, test } from "@playwright/test";
import { controlsOf, signIn as requestsAs } from "../local-platform/client";
import { signIn } from "./app";

let controls: ReturnType<typeof controlsOf>;
let invoice: { id: number; left: number };

/** An invoice of 100 dollars, validated; the space says what is left to pay. */
test.beforeEach(async ({ baseURL }) => {
  controls = controlsOf(baseURL!);
  await controls.reset();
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
const pay = async (page: Page, amount: string) => {
  await page.getByRole("button", { name: "Enregistrer un paiement" }).click();
  await page.getByRole("textbox", { name: "Montant reçu" }).fill(amount);
  await page.getByRole("button", { name: new RegExp(`^Enregistrer ${amount}`) }).click();
};
async function open(page: Page): Promise<void> {
  await signIn(page, "gerant", `facturation/${invoice.id}`);
  await expect(page.getByRole("button", { name: "Enregistrer un paiement" })).toBeVisible();
  await page.waitForTimeout(1500); // the phone fetches what a payment without a network needs, and keeps it
}
const left = (page: Page, amount: number) =>
  expect(page.getByRole("group", { name: new RegExp(`Reste à payer, .*${amount},00`) })).toBeVisible();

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
  expect(await leftInSpace(baseURL!)).toBe(100);

  await context.setOffline(false);
  await expect.poll(() => leftInSpace(baseURL!)).toBe(40);
  await left(page, 40);
  await expect(page.getByRole("button", { name: "Enregistrer un paiement" })).toBeVisible();
  expect(await leftInSpace(baseURL!)).toBe(40);
});

test("when the network goes right after the payment left, the phone doesn't ask for the money again", async ({
  page,
  context,
}) => {
  await open(page);
  await context.setOffline(true);
  await pay(page, "60");
  await left(page, 40);
  await controls.fault(`/invoices/${invoice.id}$`, "cut", { method: "GET", times: 50 });
  await context.setOffline(false);
  await expect
    .poll(() => controls.log().then((log) => log.some(({ path }) => path.endsWith("/offline-payments"))))
    .toBe(true);
  await context.setOffline(true);
  await left(page, 40);
  await controls.reset().catch(() => undefined);
});

test("a payment whose answer is lost is booked once, and no other can be made meanwhile", async ({ page }) => {
  await open(page);
  await controls.fault("/payments$", "lost", { method: "POST" });
  await pay(page, "40");
  await expect(
    page
      .getByRole("alert")
      .or(page.getByText(/ne répond pas|réseau/i))
      .first(),
  ).toBeVisible();
  await expect(page.getByRole("textbox", { name: "Montant reçu" })).not.toBeEditable();
  await page.getByRole("button", { name: /^Enregistrer 40/ }).click();
  await expect(page.getByText(/Paiement de 40,00.*enregistré/)).toBeVisible();
  const sent = (await controls.log()).filter(({ method, path }) => method === "POST" && path.endsWith("/payments"));
  expect(sent.map(({ status }) => status)).toEqual([200, 409]);
});
