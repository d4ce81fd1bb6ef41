// One decision is applied once, and what is told as done is done, although an answer is lost on its way.

import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, press, SPACE, sent, signIn, signInAccount } from "./app";
import { controls, expect, type Page, type Route, test } from "./test";

const PAST = 80_000; // milliseconds: by then the space is done with a write, and the phone looks what became of it

let gerant: Awaited<ReturnType<typeof requestsAs>>;
test.beforeEach(async ({ baseURL, page }) => {
  gerant = await requestsAs(baseURL!, "gerant");
  await page.clock.install();
});

const closeSheet = (page: Page) =>
  page.getByRole("dialog").getByRole("button", { name: "Fermer", exact: true }).first().click();
/** A posted invoice of 100 $. Gives its id. */
async function openInvoice(page: Page): Promise<number> {
  const lines = [{ label: "Consultation", quantity: 1, priceUnit: 100, taxIds: [] }];
  const { id } = (await gerant("POST", "facturation/invoices", { partnerId: 12, lines })).body;
  await gerant("POST", `facturation/invoices/${id}/post`, {});
  await signIn(page, "gerant", `facturation/${id}`);
  return id;
}
const isLost = (page: Page) => expect(page.getByText(/ne répond pas/).last()).toBeVisible();

test("a payment under an open sheet stays the same one, however long it takes until it is pressed again", async ({
  page,
}) => {
  const id = await openInvoice(page);
  await press(page, "Enregistrer un paiement");
  await page.getByRole("textbox", { name: "Montant reçu" }).fill("40");
  await controls.fault("/payments$", "lost", { method: "POST" });
  await press(page, /^Enregistrer 40/);
  await isLost(page);
  await expect(page.getByText(/Ce paiement est resté sans réponse/)).toBeVisible();
  await closeSheet(page);
  await press(page, "Enregistrer un paiement");
  await page.clock.fastForward(PAST);
  await page.waitForTimeout(1000); // the invoice was read again
  await press(page, /^Enregistrer 40/);
  await expect(page.getByText(/Paiement de 40,00.*enregistré/)).toBeVisible();
  expect(await sent(/\/payments$/)).toEqual([200, 409]);
  expect((await gerant("GET", `facturation/invoices/${id}`)).body.residual.amount).toBe(60);
});

test("a credit note without an answer is asked for again as it was, from a sheet opened anew", async ({ page }) => {
  await openInvoice(page);
  const open = async () => {
    await press(page, "Plus d'actions");
    await press(page, "Créer un avoir");
  };
  const reason = page.getByRole("textbox", { name: "Motif" });
  await open();
  await reason.fill("Marchandise retournée");
  await controls.fault("/refund$", "lost", { method: "POST" });
  await press(page, "Créer l'avoir");
  await isLost(page);
  await closeSheet(page);
  await open();
  await expect(reason).toHaveValue("Marchandise retournée");
  await expect(reason).not.toBeEditable();
  await press(page, "Créer l'avoir");
  await expect(page.getByRole("status")).toContainText("Avoir créé en brouillon");
  expect(await sent(/\/refund$/)).toEqual([200, 409]);
});

test("an invoice paid in full keeps its payment sheet until the lost answer is told", async ({ page }) => {
  await openInvoice(page);
  await press(page, "Enregistrer un paiement");
  await controls.fault("/payments$", "lost", { method: "POST" });
  await press(page, /^Enregistrer 100/);
  await isLost(page);
  await expect(page.getByRole("button", { name: "Enregistrer un paiement" })).toHaveCount(0); // it was read again
  await press(page, /^Enregistrer 100/);
  await expect(page.getByText(/Paiement de 100,00.*enregistré/)).toBeVisible();
  expect(await sent(/\/payments$/)).toEqual([200, 409]);
});

test("a payment that leaves as the line dies isn't said to be kept, and its sheet lets go once the phone knows", async ({
  page,
}) => {
  await openInvoice(page);
  await press(page, "Enregistrer un paiement");
  await page.route("**/api/**", () => {}); // no answer ever comes
  await press(page, /^Enregistrer 100/);
  await page.clock.runFor(31_000);
  await expect(page.getByText(/Ce paiement est resté sans réponse/)).toBeVisible();
  await expect(page.getByText(/gardé sur le téléphone/)).toHaveCount(0);
  await closeSheet(page);
  await expect(page.getByRole("dialog")).toHaveCount(0);
});

test("a request whose form was left as the line fell silent still arrives", async ({ page }) => {
  await signIn(page, "caissier", "conges");
  await press(page, "Demander un congé");
  await press(page, /^Type de congé/);
  await page.getByRole("radio", { name: /^Congés payés/ }).click();
  const held: Route[] = [];
  await page.route("**/api/**", (route) => void held.push(route));
  await press(page, "Envoyer la demande");
  await expect.poll(() => held.some((route) => route.request().method() === "POST")).toBe(true);
  await press(page, "Retour");
  await expect(page.getByText(/gardez l'application ouverte/)).toBeVisible();
  await page.clock.runFor(45_000); // the phone holds its line for lost by then
  await page.unroute("**/api/**");
  await Promise.all(held.map((route) => route.continue().catch(() => undefined)));
  await expect(page.getByText(/^Demande envoyée/)).toBeVisible();
});

const MEANWHILE: Record<string, (page: Page) => Promise<void>> = {
  async "another was ticked"(page) {
    await page.getByRole("checkbox").first().click();
    await expect(page.getByText(/^Fait\s: /)).toBeVisible();
  },
  async "the list was read again"(page) {
    await page.clock.fastForward(PAST);
    await page.waitForTimeout(1000);
  },
};
for (const [what, happens] of Object.entries(MEANWHILE))
  test(`a to-do that stayed in its closed sheet after a lost answer is added once, though ${what}`, async ({
    page,
  }) => {
    await signIn(page, "gerant", "todo?nouveau=1");
    await page.getByRole("textbox", { name: "Ce qu'il faut faire" }).fill("Fermer le dépôt");
    await controls.fault("/todo$", "lost", { method: "POST" });
    await inSheet(page, "Ajouter le to-do");
    await isLost(page);
    await closeSheet(page);
    await happens(page);
    await press(page, "Nouveau to-do");
    await inSheet(page, "Ajouter le to-do");
    await expect(page.getByText("To-do ajouté : Fermer le dépôt")).toBeVisible();
    expect(await sent(/\/todo$/)).toEqual([200, 409]);
  });

test("a return is pressed again as it was typed, whatever was read meanwhile", async ({ page }) => {
  const [type] = (await gerant("GET", "lookup/picking-type?filter=incoming")).body.items;
  const products: { id: number }[] = (await gerant("GET", "stock/products?filter=in_stock&limit=2")).body.items;
  const lines = products.map((product) => ({ productId: product.id, quantity: 5 }));
  const { id, lines: moves } = (await gerant("POST", "stock/operations", { pickingTypeId: type.id, lines })).body;
  const done = moves.map(({ moveId }: { moveId: number }) => ({ moveId, quantity: 5 }));
  await gerant("POST", `stock/operations/${id}/validate`, { lines: done, backorder: "none" });
  await signIn(page, "gerant", `stock/operations/${id}`);
  await press(page, "Rendre au fournisseur");
  const fields = page.getByRole("dialog").getByRole("textbox");
  await fields.nth(0).fill("2");
  await fields.nth(1).fill("0");
  await controls.fault("/return$", "lost", { method: "POST" });
  await press(page, "Créer le retour");
  await isLost(page);
  await page.clock.fastForward(PAST);
  await page.waitForTimeout(1000);
  await expect(fields.nth(0)).toHaveValue("2");
  await press(page, "Créer le retour");
  await expect(page.getByText(/^C'est enregistré dans l'espace/)).toBeVisible();
  expect(await sent(/\/return$/)).toEqual([200, 409]);
});

test("a question that was lost is asked again, and what was typed stays", async ({ page }) => {
  const [type] = (await gerant("GET", "lookup/picking-type?filter=incoming")).body.items;
  const [product] = (await gerant("GET", "stock/products?filter=in_stock&limit=1")).body.items;
  const lines = [{ productId: product.id, quantity: 5 }];
  const { id } = (await gerant("POST", "stock/operations", { pickingTypeId: type.id, lines })).body;
  await signIn(page, "gerant", `stock/operations/${id}/traiter`);
  await page.getByRole("textbox", { name: product.name }).fill("3");
  const validate = page.getByRole("button", { name: "Valider la réception" });
  await controls.fault("/validate$", "lost", { method: "POST" });
  await validate.click();
  await isLost(page);
  await validate.click();
  await expect(page.getByText("Reste à traiter")).toBeVisible();
  expect((await gerant("GET", `stock/operations/${id}`)).body.canProcess).toBe(true);
  await press(page, "Créer un reliquat");
  await expect(page.getByText(/validée\. Reliquat créé/)).toBeVisible();
});

test("a receipt or a production that a colleague cancelled meanwhile isn't told as done", async ({ page }) => {
  const [type] = (await gerant("GET", "lookup/picking-type?filter=incoming")).body.items;
  const [product] = (await gerant("GET", "stock/products?filter=in_stock&limit=1")).body.items;
  const lines = [{ productId: product.id, quantity: 5 }];
  const { id } = (await gerant("POST", "stock/operations", { pickingTypeId: type.id, lines })).body;
  await signIn(page, "gerant", `stock/operations/${id}/traiter`);
  await page.getByRole("textbox", { name: product.name }).fill("3");
  await controls.fault("/validate$", "lost", { method: "POST" });
  await press(page, "Valider la réception");
  await isLost(page);
  const cancelFirst = async (route: Route) => {
    await gerant("POST", `stock/operations/${id}/cancel`); // any earlier, the app might read it, and take the button away
    await route.continue();
  };
  await page.route("**/validate", cancelFirst, { times: 1 });
  await press(page, "Valider la réception");
  await expect(page.getByRole("status")).toContainText("Cette opération est déjà faite ou annulée.");

  const order = (await gerant("POST", "fabrication/orders", { productId: product.id, quantity: 5 })).body.id;
  await gerant("POST", `fabrication/orders/${order}/confirm`);
  await page.goto(`/erp/${SPACE}/fabrication/${order}`);
  await press(page, "Produire et terminer");
  await page.getByRole("textbox", { name: "Quantité produite" }).fill("3");
  await controls.fault("/produce$", "lost", { method: "POST" });
  await press(page, "Terminer l'ordre");
  await isLost(page);
  await gerant("POST", `fabrication/orders/${order}/cancel`);
  await press(page, "Terminer l'ordre");
  await expect(page.getByRole("alert")).toHaveText("Cet ordre de fabrication est terminé ou annulé.");
  await expect(page.getByRole("textbox", { name: "Quantité produite" })).toHaveValue("3");
});

test("a production that a colleague cancelled after its start isn't told as started", async ({ page }) => {
  const [product] = (await gerant("GET", "stock/products?filter=in_stock&limit=1")).body.items;
  const { id } = (await gerant("POST", "fabrication/orders", { productId: product.id, quantity: 5 })).body;
  await gerant("POST", `fabrication/orders/${id}/confirm`);
  await signIn(page, "gerant", `fabrication/${id}`);
  await press(page, "Démarrer");
  await controls.fault("/start$", "lost", { method: "POST" });
  await press(page, "Démarrer la production");
  await isLost(page);
  await gerant("POST", `fabrication/orders/${id}/cancel`);
  await press(page, "Démarrer la production");
  await expect(page.getByRole("alert")).toHaveText("Cet ordre de fabrication est terminé ou annulé.");
});

test("counts applied after a lost answer are really applied", async ({ page }) => {
  await signIn(page, "gerant", "stock/inventaire");
  const row = page.getByRole("button", { name: /Amoxicilline 250 mg n° 103/ }).last();
  const apply = async () => {
    await press(page, /^Appliquer \d+ comptage/);
    await page.getByRole("dialog").getByRole("button", { name: "Appliquer", exact: true }).click();
  };
  await apply();
  await expect(page.getByRole("button", { name: "Garder les quantités comptées" })).toBeVisible(); // else its question is lost
  await controls.fault("/apply$", "lost", { method: "POST" });
  await press(page, "Garder les quantités comptées");
  await isLost(page);
  await closeSheet(page);

  await row.click();
  await page.getByRole("textbox", { name: "Quantité comptée" }).fill("77");
  await press(page, "Enregistrer le comptage");
  await expect(row).toHaveAccessibleName(/, 77/);
  await apply();
  await expect(page.getByText("10 comptages appliqués.")).toBeVisible();
  await expect(row).toHaveAccessibleName(/—, connu 77/);
});

test("the same drink ordered again at a table is a second one", async ({ page }) => {
  await signIn(page, "gerant", "caisse/3/salle");
  const table = (state: RegExp) => page.getByRole("button", { name: RegExp(`^Table 1, ${state.source}`) });
  const keep = async () => {
    await press(page, "Garder à la table");
    await expect(table(/1 commande/)).toBeVisible({ timeout: 15_000 });
  };
  await table(/Libre/).click();
  await press(page, /^Ajouter .* n° 2,/);
  await controls.fault("caisse/orders$", "lost", { method: "POST" });
  await keep();
  await table(/1 commande/).click();
  await expect(page.getByText("Panier · 1 article", { exact: true })).toBeVisible();
  await press(page, /^Ajouter .* n° 2,/);
  await keep();
  const { tables } = (await gerant("GET", "caisse/configs/3/floors")).body;
  const [order] = tables.find(({ name }: { name: string }) => name === "1").orderIds;
  const drinks = async (): Promise<number> =>
    (await gerant("GET", `caisse/orders/${order}`)).body.lines.reduce(
      (sum: number, { qty }: { qty: number }) => sum + qty,
      0,
    );
  await expect.poll(drinks).toBe(2);
});

// Neither a sheet nor a record's form: where a customer and the team write to each other.
const MESSAGES = [
  {
    what: "a request for apps",
    by: "proprietaire",
    at: "/plateforme/espaces/boulangerie-du-fleuve/ajouter?app=paie",
    type: async () => {},
    send: /^Demander/,
    path: /\/app-requests$/,
  },
  {
    what: "a request made to measure",
    by: "proprietaire",
    at: "/plateforme/demande",
    async type(page: Page) {
      await page.getByRole("radio", { name: /métier/ }).click();
      await page.getByRole("textbox", { name: "Votre activité" }).fill("Moulin à maïs");
      await page.getByRole("textbox", { name: "Votre besoin" }).fill("Suivre le maïs de chaque client.");
    },
    send: "Envoyer ma demande",
    path: /\/requests$/,
  },
  {
    what: "a customer's reply",
    by: "proprietaire",
    at: "/incidents",
    async type(page: Page) {
      await page.getByRole("link").first().click();
      await page.getByRole("textbox", { name: "Votre réponse" }).fill("Toujours rien.");
    },
    send: /^Envoyer$/,
    path: /\/messages$/,
  },
  {
    what: "the team's reply",
    by: "support",
    at: "/admin/incidents",
    async type(page: Page) {
      await page.getByRole("button", { name: /^La caisse ne s'ouvre plus/ }).click();
      await page.getByRole("textbox", { name: "Message" }).fill("Relancez l'application.");
    },
    send: /^Envoyer$/,
    path: /\/messages$/,
  },
];
for (const { what, by, at, type, send, path } of MESSAGES)
  test(`${what} is sent once, however long it stood there after a lost answer`, async ({ page }) => {
    await signInAccount(page, by);
    await page.goto(at);
    await type(page);
    await controls.fault(path.source, "lost", { method: "POST" });
    await press(page, send);
    await isLost(page);
    await page.clock.fastForward(PAST);
    await page.waitForTimeout(1000); // it was looked for
    await press(page, send);
    await expect.poll(() => sent(path)).toEqual([200, 409]);
  });

test("a problem that the team reopened after a lost answer is solved again", async ({ page, browser }) => {
  await signInAccount(page);
  await page.goto("/incidents");
  await page.getByRole("link").first().click();
  const solve = page.getByRole("button", { name: "Mon problème est réglé" });
  await expect(solve).toBeVisible();
  const thread = `**/api${new URL(page.url()).pathname}`;
  await page.route(thread, (route) => route.abort()); // the line is bad: it can't be read again either
  await controls.fault("/resolve$", "lost", { method: "POST" });
  await solve.click();
  await isLost(page);
  const team = await browser.newPage();
  await signInAccount(team, "support");
  await team.goto(`/admin${new URL(page.url()).pathname}`);
  await press(team, "Changer l'état");
  await inSheet(team, /^Passer à « En cours »/);
  await expect(team.getByRole("dialog")).toHaveCount(0);
  await page.unroute(thread);
  await solve.click();
  await expect(solve).toHaveCount(0);
  expect(await sent(/\/resolve$/)).toEqual([200, 409, 200]);
});

test("what a colleague undid after a lost answer is done again", async ({ page, browser }) => {
  const colleague = await browser.newPage();
  for (const member of [colleague, page]) {
    await signInAccount(member, "admin");
    await member.getByRole("tab", { name: "Espaces" }).click();
    await member.getByRole("searchbox").fill("volcans");
    await member.getByRole("button", { name: /^Hôtel des Volcans/ }).click();
  }
  await press(page, /^Stock/);
  await controls.fault("/visibility$", "lost", { method: "POST" });
  await inSheet(page, /^Masquer/);
  await isLost(page);
  await colleague.reload();
  await press(colleague, /^Stock.*Masquée/);
  await inSheet(colleague, /^Afficher/);
  await expect(colleague.getByRole("dialog")).toHaveCount(0);
  await inSheet(page, /^Masquer/);
  await expect.poll(() => sent(/\/visibility$/)).toEqual([200, 200, 409, 200]);

  const suspend = async () => {
    await press(page, /^Suspendre/);
    await inSheet(page, /^Suspendre/);
  };
  await controls.fault("/suspend$", "lost", { method: "POST" });
  await suspend();
  await isLost(page);
  await colleague.reload();
  await press(colleague, /^Réactiver/);
  await expect(colleague.getByRole("button", { name: /^Suspendre/ })).toBeVisible();
  await page.clock.fastForward(PAST);
  await suspend();
  await expect(page.getByRole("status")).toContainText("Espace suspendu");
  expect(await sent(/\/suspend$/)).toEqual([200, 200]);
});

test("a sheet asks what it asked, although its record was read again after a lost answer", async ({ page }) => {
  await signInAccount(page, "support");
  await page.goto("/admin/incidents");
  await press(page, /^La caisse ne s'ouvre plus/);
  await press(page, "Changer l'état");
  const statuses = page.getByRole("dialog").getByRole("button", { name: /^Passer/ });
  const offered = await statuses.allTextContents();
  await controls.fault("/incidents/[^/]+$", "lost", { method: "PATCH" });
  await statuses.last().click();
  await isLost(page);
  await expect(page.getByText("Résolu", { exact: true }).first()).toBeVisible(); // beneath it
  expect(await statuses.allTextContents()).toEqual(offered);
});
