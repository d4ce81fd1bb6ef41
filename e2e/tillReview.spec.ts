import { signIn as requestsAs } from "../local-platform/client";
import { caisseOfflineReference } from "../src/contract/caisseOffline";
import { doubleTap, rest, SPACE, signIn } from "./app";
import { controls, expect, test } from "./test";
import { COUNTER, sellOffline } from "./till";

/** Two sales of the cashier's whose totals the space can't follow. Returns their references. */
async function setAside(origin: string): Promise<string[]> {
  const caissier = await requestsAs(origin, "caissier");
  const { session } = (await caissier("GET", `caisse/configs/${COUNTER}`)).body;
  const { login } = (await caissier("POST", `caisse/sessions/${session.id}/pass`)).body;
  const { products } = (await caissier("GET", `caisse/configs/${COUNTER}/catalog`)).body;
  const {
    id: productId,
    price,
    sig,
  } = products.find(({ offlineSellable }: { offlineSellable: boolean }) => offlineSellable);
  const at = new Date().toISOString();
  const total = Math.round(price.amount) + 7;
  const references = [1, 2].map((sequence) => caisseOfflineReference(session.id, login, sequence));
  for (const reference of references) {
    const clientKey = crypto.randomUUID();
    const sale = {
      ...{ clientKey, reference, sessionId: session.id, configId: COUNTER, soldAt: at, sentAt: at, catalogAt: at },
      lines: [{ productId, qty: 1, price: price.amount, sig, total: price.amount }],
      ...{ total, currency: "USD", cash: { methodId: 1, received: total, change: 0 } },
    };
    const answer = await caissier("POST", "caisse/offline-orders", sale, clientKey);
    expect(answer.body).toEqual({ state: "to_review", reason: "amount_gap" });
  }
  return references;
}

test("sales set aside are booked once though the answer is lost, or filed with a reason", async ({
  page,
  baseURL,
  context,
}) => {
  const references = await setAside(baseURL!);
  await signIn(page, "gerant", `caisse/${COUNTER}`);
  await page.getByRole("button", { name: /^À revoir/ }).click();
  const record = page.getByRole("button", { name: "Enregistrer dans la session ouverte" });
  await expect(record).toHaveCount(2);

  await context.setOffline(true);
  await expect(record.first()).toBeDisabled();
  await context.setOffline(false);
  await controls.fault("/record$", "lost", { method: "POST" });
  await record.first().click(); // the newest comes first
  await expect(record).toHaveCount(1);
  const gerant = await requestsAs(baseURL!, "gerant");
  const booked = async (reference: string) => (await gerant("GET", `caisse/orders?q=${reference}`)).body.total;
  expect(await booked(references[1]!)).toBe(1);

  await rest(page);
  await page.getByRole("button", { name: "Classer sans vente" }).click();
  const sheet = page.getByRole("dialog");
  const reason = sheet.getByRole("textbox");
  await reason.fill("  a");
  await sheet.getByRole("button", { name: "Classer", exact: true }).click();
  await expect(sheet.getByText(/3 caractères/)).toBeVisible();
  await reason.fill("Rendue au client");
  await sheet.getByRole("button", { name: "Classer", exact: true }).click();
  await expect(record).toHaveCount(0);
  expect(await booked(references[0]!)).toBe(0);
});

test("a register tells at once that the space set a sale of this phone aside", async ({ page, context }) => {
  await sellOffline(page);
  await expect(page.getByText("Une vente hors ligne attend l'envoi")).toBeVisible();

  await controls.do("set-register", { space: SPACE, id: COUNTER, changes: { methodIds: [4] } }); // no cash any more
  await context.setOffline(false);
  await expect(page.getByRole("button", { name: /^À revoir.*\b1\b/ })).toBeVisible({ timeout: 15_000 });
});

test("a double tap books one sale, though the next one takes its place", async ({ page, baseURL }) => {
  await setAside(baseURL!);
  await signIn(page, "gerant", "caisse/revue");
  const record = page.getByRole("button", { name: "Enregistrer dans la session ouverte" });
  await expect(record).toHaveCount(2);
  await doubleTap(page, record.first());
  await expect(record).toHaveCount(1);
  expect((await controls.log()).filter(({ path }) => path.endsWith("/record"))).toHaveLength(1);
});
