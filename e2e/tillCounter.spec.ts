import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, press, SPACE, sent, signIn, untilKept, untilStocked } from "./app";
import { controls, expect, type Page, test } from "./test";
import { COUNTER } from "./till";

const SALES = /\/caisse\/orders$/;
const add = (page: Page, article: number) => press(page, new RegExp(`^Ajouter .* n° ${article},`));
const onItsWay = (page: Page) => page.getByText(/^Vente en cours d'envoi/).filter({ visible: true });
const cartOf = (page: Page, articles: number) =>
  expect(page.getByRole("button", { name: new RegExp(`^Panier · ${articles} article`) }).last()).toBeVisible();

const methodOf = (page: Page, name: string) => page.getByRole("radio", { name: new RegExp(`^${name}`) }).last();

/** Charges two of an article, gets no answer, and goes on to the next customer. Gives how the sale was called. */
async function chargeInVain(page: Page, method = "Espèces"): Promise<string> {
  await signIn(page, "caissier");
  await untilStocked(page);
  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}/vente`);
  await add(page, 2);
  await add(page, 2);
  const total = (await page.getByRole("button", { name: /^Encaisser / }).textContent())!.replace("Encaisser ", "");
  await page.route(SALES, (route) => route.abort());
  await press(page, /^Encaisser/);
  await methodOf(page, method).click();
  await press(page, /^Valider · /);
  await press(page, "Nouvelle vente");
  await expect(page).toHaveURL(/\/vente$/);
  await expect(page.getByText("Panier vide").last()).toBeVisible();
  await expect(onItsWay(page)).toContainText(total);
  return total;
}

test("the counter sells on while a sale has no answer, with a network or without, and after a restart", async ({
  page,
  context,
  baseURL,
}) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const session = (await gerant("GET", `caisse/configs/${COUNTER}`)).body.session.id;
  const orders = async () => (await gerant("GET", `caisse/sessions/${session}`)).body.orderCount as number;
  const before = await orders();
  const total = await chargeInVain(page);

  await add(page, 3);
  await context.setOffline(true);
  await press(page, /^Encaisser/);
  await press(page, /^Enregistrer la vente/);
  await expect(page).toHaveURL(/ticket-hl/);
  await press(page, "Nouvelle vente");
  await add(page, 5);
  await untilKept(page, '"productId":5');
  await context.setOffline(false);
  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}/vente`); // the app starts anew
  await cartOf(page, 1);
  await expect(onItsWay(page)).toContainText(total);

  await page.unroute(SALES);
  await expect(page.getByText(`Vente de ${total} enregistrée`, { exact: false })).toBeVisible({ timeout: 60_000 });
  await expect(page).toHaveURL(/\/vente$/); // no ticket over the next customer's cart
  await cartOf(page, 1);
  await press(page, /^Encaisser/);
  await press(page, /^Valider · /);
  await expect(page).toHaveURL(/commande\/\d+.*nouveau=1/);
  expect(await orders()).toBe(before + 3);
});

test("a sale refused after it was left waits at the counter until somebody takes its cart up", async ({ page }) => {
  const total = await chargeInVain(page, "M-Pesa");
  await add(page, 3);
  await controls.fault("/caisse/orders$", { status: 422, code: "caisse_session_closed" }, { method: "POST" });
  await page.unroute(SALES);
  await expect(page.getByText(`La vente de ${total} (M-Pesa) n'est pas passée : son panier attend`)).toBeVisible({
    timeout: 60_000,
  });
  await cartOf(page, 1);
  await untilKept(page, '"returned":"refused"');
  await page.reload();
  await cartOf(page, 1);
  const takeUp = page.getByRole("button", { name: "Reprendre le panier" });
  await expect(takeUp).toBeDisabled();
  await press(page, /^Encaisser/);
  await press(page, /^Valider · /);
  await press(page, "Nouvelle vente");
  await expect(page.getByText("Panier vide").last()).toBeVisible();
  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}/fermeture`);
  await expect(page.getByText("Un panier attend à la caisse", { exact: false })).toBeVisible();
  await press(page, "Voir la caisse");
  await press(page, "Reprendre le panier");
  await cartOf(page, 2);
  await expect(takeUp).toBeHidden();
  await press(page, /^Encaisser/);
  await expect(methodOf(page, "M-Pesa")).toBeChecked();
  await press(page, /^Valider · /);
  await expect(page).toHaveURL(/commande\/\d+.*nouveau=1/);
  expect(await sent(SALES)).toEqual([422, 200, 200]);
});

test("a sale of unknown fate is unlocked at once; found in the orders, its cart is dropped where it waits", async ({
  page,
}) => {
  const total = await chargeInVain(page);
  await controls.fault("/caisse/orders$", { status: 409, code: "idempotency_write_unknown" }, { method: "POST" });
  await page.unroute(SALES);
  await expect(page.getByText(`Vente de ${total} peut-être déjà faite. Cherchez-la`, { exact: false })).toBeVisible({
    timeout: 60_000,
  });
  await press(page, "Débloquer le panier");
  const waits = page.getByText(`Vente de ${total} peut-être déjà faite. Si elle est dans les commandes`, {
    exact: false,
  });
  await expect(waits).toBeVisible({ timeout: 2000 });
  await expect(page.getByRole("button", { name: /^Encaisser/ }).last()).toBeDisabled();
  await add(page, 3);
  await press(page, "Vider le panier");
  await expect(page.getByText(`1 article · ${total}`, { exact: false })).toBeVisible();
  await inSheet(page, "Vider le panier");
  await expect(waits).toBeHidden();
  await cartOf(page, 1);
});
