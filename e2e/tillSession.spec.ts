import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, press, SPACE, sent, signIn, signInHere } from "./app";
import { controls, expect, test } from "./test";
import { COUNTER, sellOffline } from "./till";

const DESK = 2; // closed when the day begins

test("a register opens, and closes once although the answer is lost", async ({ page, baseURL }) => {
  await signIn(page, "caissier", `caisse/${DESK}`);
  await page.getByRole("button", { name: "Ouvrir la session" }).click();
  await expect(page.getByText("Comptez les espèces du tiroir")).toBeVisible();
  await page.getByRole("button", { name: "Ouvrir la session" }).last().click();
  await expect(page.getByRole("button", { name: /^Ajouter / }).first()).toBeVisible(); // what was counted last stands there already
  await page.getByRole("button", { name: "Retour" }).last().click();

  await page.getByRole("button", { name: "Fermer la session" }).click();
  const counted = page.getByRole("textbox", { name: "Espèces comptées" });
  const close = page.getByRole("button", { name: "Fermer la session" }).last();
  const caissier = await requestsAs(baseURL!, "caissier");
  const { session } = (await caissier("GET", `caisse/configs/${DESK}`)).body;
  const { expectedCash } = (await caissier("GET", `caisse/sessions/${session.id}`)).body;
  const typed = (gap: number) => (expectedCash.amount + gap).toFixed(2).replace(".", ",");
  await counted.fill(typed(-2.01));
  await expect(page.getByText(/seul un responsable/)).toBeVisible();
  await expect(close).toBeDisabled();

  await counted.fill(typed(-2));
  await controls.fault("/close$", "lost", { method: "POST" });
  await close.click();
  await inSheet(page, "Fermer la session");
  await expect(page.getByRole("heading", { name: "Session fermée" })).toBeVisible();
  await expect(page.getByText("Manque de 2,00")).toBeVisible();
  expect(await sent(/\/close$/)).toEqual([200]);
  await page.getByRole("button", { name: "Terminé" }).click();
  await expect(page.getByText("Caisse fermée")).toBeVisible();
});

test("a session with an offline sale on this phone stays open until it has left", async ({
  page,
  context,
  baseURL,
}) => {
  await sellOffline(page);
  await page.getByRole("button", { name: "Fermer la session" }).click();
  await page.getByRole("textbox", { name: "Espèces comptées" }).fill("1"); // a manager may, whatever is missing
  const waits = page.getByText(/Envoyez d'abord la vente hors ligne/);
  await expect(waits).toBeVisible();
  const drawer = page.getByLabel(/^Espèces attendues, \d/).last();
  const expected = (await drawer.getAttribute("aria-label"))!; // with the sale that the space doesn't have yet

  await controls.fault("/offline-orders$", { delay: 3000 }, { method: "POST" });
  await context.setOffline(false);
  const close = page.getByRole("button", { name: "Fermer la session", exact: true }).last(); // no longer "· Réseau requis"
  await expect(close).toBeDisabled({ timeout: 10_000 });
  await expect(waits).toBeVisible();
  await expect(close).toBeEnabled({ timeout: 10_000 });
  await expect(waits).toBeHidden();
  const gerant = await requestsAs(baseURL!, "gerant");
  const { session } = (await gerant("GET", "caisse/configs/1")).body;
  const { expectedCash } = (await gerant("GET", `caisse/sessions/${session.id}`)).body;
  expect(expected).toContain(expectedCash.amount.toFixed(2).replace(".", ","));
  await expect(drawer).toHaveAttribute("aria-label", expected);
});

test("a session stays open while a sale whose answer never came is on its way", async ({ page }) => {
  await signIn(page, "gerant", "caisse/1/vente");
  await page.getByRole("button", { name: /^Ajouter .* n° 2,/ }).click();
  await page.getByRole("button", { name: /^Encaisser/ }).click();
  const sales = /\/caisse\/orders$/;
  await page.route(sales, (route) => route.abort());
  await page.getByRole("button", { name: /^Valider · / }).click();
  await expect(page.getByText(/Vente en cours d'envoi/).last()).toBeVisible();

  await page.goto(`/erp/${SPACE}/caisse/1/fermeture`);
  await page.getByRole("textbox", { name: "Espèces comptées" }).fill("1");
  const close = page.getByRole("button", { name: "Fermer la session", exact: true }).last();
  await expect(page.getByText(/Vente en cours d'envoi/)).toBeVisible();
  await expect(close).toBeDisabled();
  await page.unroute(sales);
  await expect(close).toBeEnabled({ timeout: 60_000 }); // it is tried again ever more rarely
  expect(await sent(sales)).toEqual([200]);
});

test("whoever closes a session hears of a colleague's sale that this phone still holds, until it has left", async ({
  page,
  context,
}) => {
  await sellOffline(page);
  await controls.do("end-session", { person: `gerant@${SPACE}` });
  await context.setOffline(false);
  await press(page, "Compris");
  const closing = `/erp/${SPACE}/caisse/${COUNTER}/fermeture`;
  const waits = page.getByText(/^Une vente d'un collègue attend/);
  await signInHere(page, "caissier");
  await page.goto(closing);
  await expect(waits).toBeVisible();

  await page.goto("/compte");
  await press(page, "Se déconnecter");
  await inSheet(page, "Se déconnecter");
  await signInHere(page, "gerant");
  await expect.poll(() => sent(/offline-orders$/)).toContain(200);
  await page.goto(closing);
  await expect(page.getByRole("textbox", { name: "Espèces comptées" })).toBeVisible();
  await expect(waits).toBeHidden();
});
