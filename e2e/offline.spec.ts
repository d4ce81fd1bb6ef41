import { signIn as requestsAs } from "../local-platform/client";
import {
  inSheet,
  press,
  rest,
  restartWithoutNetwork,
  SPACE,
  sent,
  signIn,
  signInHere,
  untilKept,
  untilStocked,
} from "./app";
import { controls, expect, type Page, test } from "./test";

const contactsSent = async () =>
  (await controls.log()).filter(({ method, path }) => method === "POST" && path.endsWith("/contacts"));
const answers = async () => (await contactsSent()).map(({ status }) => status);

async function createContacts(page: Page, ...names: string[]): Promise<void> {
  for (const name of names) {
    await page.getByRole("button", { name: "Nouveau contact" }).click();
    await page.getByRole("textbox", { name: "Nom" }).fill(name);
    await page.getByRole("button", { name: "Enregistrer le contact" }).click();
    await expect(page.getByRole("button", { name: "Enregistrer le contact" })).toBeHidden();
    await rest(page);
  }
}
async function openContacts(page: Page): Promise<void> {
  await signIn(page, "gerant", "contacts");
  await expect(page.getByText("Amani Bahati").last()).toBeVisible();
}
const openTab = (page: Page, name: RegExp) => page.getByRole("tab", { name }).last().click();
async function openPending(page: Page): Promise<void> {
  await openTab(page, /^Activités/);
  await page.getByRole("button", { name: /^Envois en attente/ }).click();
}

test("writes made without a network leave in their order, past a server in trouble, each once", async ({
  page,
  context,
}) => {
  await openContacts(page);
  await context.setOffline(true);
  await createContacts(page, "Ets Un", "Ets Deux", "Ets Trois", "Ets Quatre");
  await openPending(page);
  await expect(page.getByText("Ils partiront au retour du réseau, dans cet ordre.")).toBeVisible();
  const rows = page.getByRole("group", { name: /^Nouveau contact/ });
  await expect(rows).toHaveText([/Ets Un/, /Ets Deux/, /Ets Trois/, /Ets Quatre/]);
  await page.getByRole("button", { name: "Annuler cet envoi" }).nth(1).click();
  await page.getByRole("button", { name: "Annuler l'envoi" }).click();
  await expect(rows).toHaveText([/Ets Un/, /Ets Trois/, /Ets Quatre/]);

  await controls.fault("/contacts$", { status: 500, code: "odoo_error" }, { method: "POST", times: 2 });
  await context.setOffline(false);
  await expect.poll(answers).toEqual([500]);
  await page.getByRole("button", { name: "Envoyer maintenant" }).click();
  await expect(page.getByText("Tout ce que vous avez saisi est parti.")).toBeVisible({ timeout: 15_000 });
  expect(await answers()).toEqual([500, 500, 200, 200, 200]);
  const keys = (await contactsSent()).map(({ key }) => key);
  expect(new Set(keys.slice(0, 3)).size).toBe(1);
  expect(new Set(keys).size).toBe(3);
});

test("a write whose answer is lost outlives a start without a network, and is made once", async ({
  page,
  context,
  baseURL,
}) => {
  await openContacts(page);
  await untilStocked(page);
  await untilKept(page, '"contacts","list"');
  await context.setOffline(true);
  await createContacts(page, "Ets Perdu");
  await openPending(page);
  await controls.fault("/contacts$", "lost", { method: "POST" });
  await context.setOffline(false);
  await expect(page.getByText(/^Peut-être déjà fait dans l'espace/)).toBeVisible();

  const bringBack = await restartWithoutNetwork(page, "/accueil");
  await page.getByRole("button", { name: "Contacts", exact: true }).click();
  await expect(page.getByText("Amani Bahati").last()).toBeVisible();
  await page.goto(`/erp/${SPACE}/contacts/12`);
  await expect(page.getByText("Pas encore consulté")).toBeVisible();

  await bringBack();
  await expect.poll(answers, { timeout: 15_000 }).toEqual([200, 409]);
  const gerant = await requestsAs(baseURL!, "gerant");
  expect((await gerant("GET", "contacts?q=Perdu")).body.total).toBe(1);
});

/** A network that is back for seconds: what waits leaves, and nothing can be read. */
async function comesForSeconds(page: Page, hasLeft: () => Promise<void>): Promise<void> {
  const reads = (url: URL) => url.pathname.startsWith("/api/");
  await page.route(reads, (route) => (route.request().method() === "GET" ? route.abort() : route.fallback()));
  await page.context().setOffline(false);
  await hasLeft();
  await page.context().setOffline(true);
  await page.unroute(reads);
}

test("an expense that left while the network came for seconds stands in its list once, before and after it is read", async ({
  page,
  context,
}) => {
  await signIn(page, "caissier", "depenses");
  await expect(page.getByRole("button", { name: /^Soumettre les/ })).toBeVisible();
  await untilKept(page, '"depenses","list"');
  await untilKept(page, '"lookup","product"');
  await context.setOffline(true);
  await press(page, "Nouvelle note");
  await press(page, /^Catégorie/);
  await page.getByRole("radio", { name: "Kilomètres" }).click();
  await page.getByRole("textbox", { name: "Libellé" }).fill("Livraison à Uvira");
  await page.getByRole("textbox", { name: "Quantité" }).fill("25");
  await press(page, "Enregistrer la note");
  const expense = page.getByText("Livraison à Uvira");
  await expect(expense).toHaveCount(1);
  await comesForSeconds(page, () => expect.poll(() => sent(/depenses\/expenses$/)).toEqual([200]));
  await expect(expense).toHaveCount(1);

  const bringBack = await restartWithoutNetwork(page);
  await expect(page.getByRole("button", { name: /^Soumettre les/ })).toBeVisible();
  await expect(expense).toHaveCount(1);
  await bringBack();
  const waiting = page.getByText("En attente d'envoi");
  for (let isRead = false; !isRead; isRead = (await waiting.count()) === 0)
    await expect(expense).toHaveCount(1, { timeout: 1 });
  await expect(expense).toHaveCount(1);
  await page.getByRole("radio", { name: "Toutes" }).click();
  await expect(waiting).toHaveCount(0);
});

test("a contact whose change left while the network came for seconds isn't changed again from what it was before", async ({
  page,
  context,
}) => {
  await signIn(page, "gerant", "contacts/12");
  await press(page, "Modifier");
  await untilKept(page, '"contacts","detail",12');
  await context.setOffline(true);
  await page.getByRole("textbox", { name: "Ville" }).fill("Uvira");
  await press(page, "Enregistrer");
  await expect(page.getByText(/^Une modification attend l'envoi/)).toBeVisible();
  await comesForSeconds(page, () => expect.poll(() => sent(/contacts\/12$/)).toEqual([200]));
  const bringBack = await restartWithoutNetwork(page, `/erp/${SPACE}/contacts/12`);
  await expect(page.getByText(/^Modification enregistrée/)).toBeVisible();
  await expect(page.getByRole("button", { name: "Modifier" })).toHaveCount(0);

  await page.goto(`/erp/${SPACE}/contacts/12/modifier`); // a form that is open already waits
  await expect(page.getByText(/^Modification enregistrée/)).toBeVisible();
  await bringBack();
  const city = page.getByRole("textbox", { name: "Ville" });
  await expect(city).toHaveValue("Uvira");
  await city.fill("Boma");
  await press(page, "Enregistrer");
  await expect(page.getByText(/enregistré\.$/)).toBeVisible();
  expect(await sent(/contacts\/12$/)).toEqual([200, 200]);
});

test("a refused write says why, and is sent again or removed", async ({ page, context }) => {
  await openContacts(page);
  await context.setOffline(true);
  await createContacts(page, "Ets Un", "Ets Deux");
  await openPending(page);
  const refusal = { status: 422, code: "odoo_user_error", message: "Le NIF est déjà pris." };
  await controls.fault("/contacts$", refusal, { method: "POST", times: 2 });
  await context.setOffline(false);
  const reasons = page.getByText("Le NIF est déjà pris.").filter({ visible: true }); // the screen beneath has them too
  await expect(reasons).toHaveCount(2);
  await expect(page.getByText("Rien en attente")).toBeHidden();
  await page.getByRole("button", { name: "Retour" }).last().click();
  await expect(page.getByText("À revoir · 2")).toBeVisible();
  await expect(reasons).toHaveCount(2);

  await page.getByRole("button", { name: "Retirer" }).first().click();
  await expect(page.getByText(/^«\sNouveau contact · Ets Un\s» ne partira pas/)).toBeVisible();
  await inSheet(page, "Retirer");
  await page.getByRole("button", { name: "Renvoyer" }).click();
  await expect(page.getByText(/^À revoir/)).toBeHidden();
  await expect.poll(answers).toEqual([422, 422, 200]);
});

test("what waits when a session ends stays for its person, whoever closes the notice and works on the phone meanwhile", async ({
  page,
  context,
}) => {
  await openContacts(page);
  await context.setOffline(true);
  await createContacts(page, "Un", "Deux", "Trois", "Quatre", "Cinq", "Six", "Sept");
  await openTab(page, /^Compte/);
  const signOut = page.getByRole("button", { name: "Se déconnecter" });
  await signOut.click();
  await expect(page.getByText(/7 envois n'ont pas encore abouti\s: ils seront perdus\./)).toBeVisible();
  await page.getByRole("button", { name: "Annuler" }).click();

  await controls.do("end-session", { person: `gerant@${SPACE}` });
  await context.setOffline(false);
  const sheet = page.getByRole("dialog", { name: "Session terminée" });
  await expect(sheet.getByRole("listitem")).toHaveText([/Un$/, /Deux$/, /Trois$/, /Quatre$/, /Cinq$/]);
  await expect(sheet.getByText("et 2 autres envois")).toBeVisible();
  await page.reload();
  await sheet.getByRole("button", { name: "Fermer" }).click();
  await expect(sheet).toBeHidden();

  await signInHere(page, "caissier");
  await openTab(page, /^Compte/);
  await signOut.click();
  await inSheet(page, "Se déconnecter");
  const made = async () => (await contactsSent()).filter(({ status }) => status === 200).map(({ who }) => who);
  expect(await made()).toEqual([]);
  await signInHere(page, "gerant");
  await expect.poll(made).toEqual(Array(7).fill(`gerant@${SPACE}`));
});

test("money that the space refuses stays on the phone through a sign-out, until it is booked", async ({
  page,
  context,
  baseURL,
}) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const lines = [{ label: "Consultation", quantity: 1, priceUnit: 100, taxIds: [] }];
  const { id } = (await gerant("POST", "facturation/invoices", { partnerId: 12, lines })).body;
  await gerant("POST", `facturation/invoices/${id}/post`, {});
  await signIn(page, "gerant", `facturation/${id}`);
  const pay = page.getByRole("button", { name: "Enregistrer un paiement" });
  await expect(pay).toBeVisible();
  await untilStocked(page);
  await context.setOffline(true);
  await pay.click();
  await page.getByRole("textbox", { name: "Montant reçu" }).fill("60");
  await page.getByRole("button", { name: /^Enregistrer 60/ }).click();
  await expect(page.getByText(/gardé sur le téléphone/)).toBeVisible();
  await page.getByRole("button", { name: "Retour" }).last().click();

  const signOut = page.getByRole("button", { name: /^Se déconnecter/ });
  await openTab(page, /^Compte/);
  await expect(signOut).toHaveAccessibleName(/déconnexion impossible avant qu'il parte/);
  await signOut.click();
  await expect(page.getByRole("status")).toContainText("déconnexion impossible");
  await expect(page.getByRole("dialog", { name: "Se déconnecter ?" })).toBeHidden();

  await controls.fault("/offline-payments$", { status: 422, code: "validation_failed" }, { method: "POST" });
  await context.setOffline(false);
  await openTab(page, /^Activités/);
  await expect(page.getByText(/^Argent déjà encaissé/)).toBeVisible();
  await expect(page.getByRole("button", { name: "Retirer" })).toBeHidden();

  await openTab(page, /^Compte/);
  await signOut.click();
  const sheet = page.getByRole("dialog");
  await expect(sheet.getByText(/il reste sur le téléphone et partira quand vous vous reconnecterez/)).toBeVisible();
  await sheet.getByRole("button", { name: "Se déconnecter" }).click();
  await expect(sheet.getByText(/même identifiant \(Espérance Bahati\)/)).toBeVisible();
  await sheet.getByRole("button", { name: "Compris" }).click();

  await signIn(page);
  await openTab(page, /^Activités/);
  await page.getByRole("button", { name: "Renvoyer" }).click();
  const left = async () => (await gerant("GET", `facturation/invoices/${id}`)).body.residual.amount;
  await expect.poll(left).toBe(40);
});

test("a sale that the space refused keeps its cart through a sign-out, and is promised to nobody", async ({ page }) => {
  await signIn(page, "caissier", "caisse/1/vente");
  await page.getByRole("button", { name: /^Ajouter .* n° 2,/ }).click();
  await page.getByRole("button", { name: /^Encaisser/ }).click();
  let noteCaught = () => {};
  const isCaught = new Promise<void>((caught) => {
    noteCaught = caught;
  });
  await page.route(/\/caisse\/orders$/, () => noteCaught(), { times: 1 }); // it never arrives
  await page.getByRole("button", { name: /^Valider · / }).click();
  await isCaught;
  await controls.fault("/caisse/orders$", { status: 422, code: "caisse_session_closed" }, { method: "POST", times: 9 });
  await page.goto("/accueil"); // the till was left before the space had its say
  await openTab(page, /^Activités/);
  await expect(page.getByText("Cette session de caisse est déjà fermée.")).toBeVisible({ timeout: 15_000 });
  await expect(page.getByText(/^Elle n'est pas enregistrée/)).toBeVisible();

  await openTab(page, /^Compte/);
  await page.getByRole("button", { name: /^Se déconnecter/ }).click();
  const sheet = page.getByRole("dialog");
  await expect(sheet.getByText(/est à revoir.+Cette session de caisse est déjà fermée\./)).toBeVisible();
  await expect(sheet.getByText(/partira/)).toHaveCount(0);
  await sheet.getByRole("button", { name: "Se déconnecter" }).click();
  await expect(sheet.getByText(/est à revoir.+Cette session de caisse est déjà fermée\./)).toBeVisible();
  await expect(sheet.getByText(/partira/)).toHaveCount(0);
  await sheet.getByRole("button", { name: "Compris" }).click();

  await signIn(page, "caissier", "caisse/1/vente");
  await page.getByRole("button", { name: "Reprendre le panier" }).click();
  await expect(page.getByRole("button", { name: /^Encaisser/ })).toBeEnabled();
});
