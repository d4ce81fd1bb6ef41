import { signIn as signInApi } from "../local-platform/client";
import { isKept, press, signIn, typeCode, typeInto, untilKept } from "./app";
import { controls, expect, type Locator, type Page, test } from "./test";

const sent = async (method: string, path: RegExp) =>
  (await controls.log()).filter((entry) => entry.method === method && path.test(entry.path));

async function scan(page: Page, code: string) {
  await press(page, /^Scanner/);
  await typeCode(page, code);
}

test("a count made without a network shows at once, is sent once, and becomes the stock", async ({ page, context }) => {
  await signIn(page, "gerant", "stock/inventaire");
  const row = page.getByRole("button", { name: /Amoxicilline 250 mg n° 103/ }).last();
  await expect(row).toBeVisible();
  await expect(page.getByRole("button", { name: /^Appliquer/ }).last()).toBeVisible(); // the rights are known
  await context.setOffline(true);
  await scan(page, "art-0103");
  await page.getByRole("textbox", { name: "Quantité comptée" }).fill("78");
  await press(page, "Enregistrer le comptage");
  await expect(row).toHaveAccessibleName(/En attente d'envoi, 78/);
  await expect(page.getByRole("button", { name: /^Appliquer/ }).last()).toBeDisabled();

  await context.setOffline(false);
  await expect(row).toHaveAccessibleName(/Écart -2, 78/);
  expect((await sent("POST", /counts$/)).map(({ status }) => status)).toEqual([200]);
  await press(page, "Appliquer 13 comptages");
  await press(page, "Appliquer");
  await press(page, "Garder les quantités comptées");
  await expect(page.getByText("13 comptages appliqués.")).toBeVisible();
  await expect(row).toHaveAccessibleName(/—, connu 78/);
});

test("a count is kept over what moved only where the question named it", async ({ page, baseURL }) => {
  const api = await signInApi(baseURL!, "gerant");
  const counted = (await api("GET", "stock/inventory?filter=counted&limit=30")).body.items;
  const late = counted.find(({ outdated }: { outdated: boolean }) => !outdated);
  await signIn(page, "gerant", "stock/inventaire");
  await press(page, /^Appliquer \d+ comptages/);
  await press(page, "Appliquer");
  await expect(page.getByText("Le stock a bougé depuis le comptage")).toBeVisible();

  const [type] = (await api("GET", "lookup/picking-type?filter=outgoing")).body.items;
  const lines = [{ productId: late.productId, quantity: 1 }];
  const { id, lines: moves } = (await api("POST", "stock/operations", { pickingTypeId: type.id, lines })).body;
  const delivered = [{ moveId: moves[0].moveId, quantity: 1 }];
  await api("POST", `stock/operations/${id}/validate`, { lines: delivered, backorder: "none" });
  await press(page, "Garder les quantités comptées");
  await expect(page.getByText("3 comptages appliqués.")).toBeVisible();
  await expect(page.getByRole("dialog").getByText(late.product)).toBeVisible();
  expect((await api("GET", `stock/products/${late.productId}`)).body.onHand).toBe(late.onHand - 1);

  await page.route("**/apply", (route) =>
    route.request().postDataJSON().keepCounted ? route.continue() : route.abort(),
  );
  await press(page, "Garder les quantités comptées");
  await expect(page.getByText(/ne répond pas/)).toBeVisible();
  await expect(page.getByRole("dialog")).toHaveCount(0); // pressed again, it would keep what was counted since
});

test("what is missing is ordered once, although the answer is lost", async ({ page }) => {
  await signIn(page, "gerant", "stock/reappro");
  await controls.fault("/replenish$", "lost", { method: "POST" });
  await press(page, /^Commander \d+ articles/);
  await press(page, "Commander");
  await expect(page.getByText("Rien à commander")).toBeVisible({ timeout: 15_000 });
  const answers = (await sent("POST", /replenish$/)).map(({ status }) => status);
  expect(answers.filter((status) => status === 200)).toHaveLength(1);
});

/** Sets what an open reorder rule orders, and opens it again while that waits. */
async function changeOffline(page: Page, rule: Locator, toOrder: string): Promise<void> {
  const field = page.getByRole("textbox", { name: "À commander" });
  await page.context().setOffline(true);
  await field.fill(toOrder);
  await press(page, "Enregistrer");
  await expect(page.getByText(/^Règle gardée/)).toBeVisible();
  await rule.click();
  await expect(field).not.toBeEditable();
}

test("a rule that was changed without a network is ordered only by its new quantity", async ({ page, context }) => {
  await signIn(page, "gerant", "stock/reappro");
  const rule = page.getByRole("button", { name: /^Amoxicilline boîte de 100 n° 1321/ }).last();
  await rule.click();
  await page.getByRole("textbox", { name: "À commander" }).fill("");
  await expect(page.getByRole("button", { name: "Enregistrer" })).toBeDisabled();
  await changeOffline(page, rule, "7");
  await expect(page.getByRole("button", { name: /^Commander \d+ Unité/ })).toHaveCount(0);

  await context.setOffline(false);
  await expect(page.getByRole("button", { name: "Commander 7 Unité" })).toBeVisible(); // the sheet that waited
  await press(page, /^Fermer/);
  await expect(rule).toHaveAccessibleName(/, 7/);
  await rule.click();
  await press(page, "Commander 7 Unité");
  await expect(page.getByText("Commandé à l’instant")).toBeVisible();
  expect((await sent("PATCH", /orderpoints/)).map(({ status }) => status)).toEqual([200]);
});

test("a rule that one's own change took out of the list isn't offered with its former quantity", async ({
  page,
  context,
}) => {
  await signIn(page, "gerant", "stock/reappro");
  const rule = page.getByRole("button", { name: /^Amoxicilline boîte de 100 n° 1321/ }).last();
  await rule.click();
  await changeOffline(page, rule, "0");
  await context.setOffline(false);
  await expect(page.getByRole("dialog")).toHaveCount(0);
  await expect(rule).toHaveCount(0);
});

test("a product that was seen opens from its code without a network, and back leads to the home", async ({
  page,
  context,
}) => {
  await signIn(page, "gerant", "stock/articles/1");
  await expect(page.getByText("Par emplacement")).toBeVisible();
  await untilKept(page, '"stock","product",1');
  await page.goto(page.url().replace(/\/articles.*/, ""));
  await expect(page.getByText("Actions rapides")).toBeVisible();
  await context.setOffline(true);
  await scan(page, "6001000000000");
  await expect(page).toHaveURL(/articles\/1$/);
  await expect(page.getByText("Par emplacement")).toBeVisible();
  await press(page, /^Retour$/);
  await expect(page).toHaveURL(/\/stock$/);
});

/** An operation with three syringes and two masks. */
async function makeOperation(
  origin: string,
  filter: "incoming" | "outgoing",
): Promise<{ id: number; reference: string }> {
  const api = await signInApi(origin, "gerant");
  const [type] = (await api("GET", `lookup/picking-type?filter=${filter}`)).body.items;
  const { id: syringe } = (await api("POST", "stock/products", { name: "Seringue", code: "SER-1" })).body;
  const { id: mask } = (await api("POST", "stock/products", { name: "Masque", code: "MAS-1" })).body;
  const lines = [
    { productId: syringe, quantity: 3 },
    { productId: mask, quantity: 2 },
  ];
  return (await api("POST", "stock/operations", { pickingTypeId: type.id, lines })).body;
}

test("goods are counted without a network, received once although the answer is lost, and the rest stays to receive", async ({
  page,
  context,
  baseURL,
}) => {
  const { id, reference } = await makeOperation(baseURL!, "incoming");
  await signIn(page, "gerant", `stock/operations/${id}`);
  await press(page, "Traiter la réception");
  const validate = page.getByRole("button", { name: "Valider la réception" });
  await expect(validate).toBeDisabled();
  await context.setOffline(true);
  await scan(page, "ser-1");
  await expect(page.getByText("Seringue : 1 sur 3")).toBeVisible();
  await press(page, "Tout (2)");
  await expect(page.getByText("3 / 5")).toBeVisible();
  await expect(page.getByText(/^La validation demande le réseau/)).toBeVisible();
  await expect(validate).toBeDisabled();

  await context.setOffline(false);
  await validate.click();
  await expect(page.getByText("Reste à traiter")).toBeVisible();
  await controls.fault("/validate$", "lost", { method: "POST" });
  await press(page, "Créer un reliquat");
  await expect(page).toHaveURL(new RegExp(`operations/${id}$`), { timeout: 15_000 });
  await expect(page.getByText(/^C'est enregistré dans l'espace/)).toBeVisible();
  await press(page, "1 Reliquat, ouvrir");
  await expect(page.getByRole("button", { name: "1 Opération d'origine, ouvrir" }).last()).toBeVisible();
  await expect(page.getByText(reference).last()).toBeAttached();
});

test("each digit of what was received counts, however fast it is typed", async ({ page, baseURL }) => {
  const api = await signInApi(baseURL!, "gerant");
  const [type] = (await api("GET", "lookup/picking-type?filter=incoming")).body.items;
  const products: { id: number }[] = (await api("GET", "stock/products?filter=in_stock&limit=30")).body.items;
  const lines = products.map((product) => ({ productId: product.id, quantity: 2000 }));
  const { id } = (await api("POST", "stock/operations", { pickingTypeId: type.id, lines })).body;
  await signIn(page, "gerant", `stock/operations/${id}/traiter`);
  const fields = page.getByRole("textbox", { name: /n° / });
  for (const at of [0, 1, 2]) await typeInto(fields.nth(at), "1254");
  await expect(page.getByText(/^3\s762 \/ 60\s000$/)).toBeVisible();
});

test("what was typed outlives a restart of the app, and what was delivered comes back once", async ({
  page,
  baseURL,
}) => {
  const { id } = await makeOperation(baseURL!, "outgoing");
  await signIn(page, "gerant", `stock/operations/${id}/traiter`);
  await press(page, "Tout prendre");
  await expect(page.getByText("5 / 5")).toBeVisible();
  await untilKept(page, `"stock","draft",${id}`);
  await page.goto(page.url().replace("/traiter", ""));
  await press(page, "Préparer la livraison");
  await expect(page.getByText("5 / 5")).toBeVisible();
  await press(page, "Valider la livraison");
  await expect(page).toHaveURL(new RegExp(`operations/${id}$`));
  await press(page, "Reprendre des articles");
  await press(page, "Créer le retour");
  await expect(page.getByText(/^Retour MAG.* créé\.$/)).toBeVisible();
  await press(page, "1 Opération retournée, ouvrir");
  await expect(page.getByText("Faite le").last()).toBeVisible();
  await expect(page.getByRole("button", { name: "Créer le retour" })).toHaveCount(0);
});

test("what was typed goes from the phone once a colleague has cancelled the operation", async ({ page, baseURL }) => {
  const { id } = await makeOperation(baseURL!, "incoming");
  await signIn(page, "gerant", `stock/operations/${id}/traiter`);
  await press(page, "Tout prendre");
  await untilKept(page, `"stock","draft",${id}`);
  await (await signInApi(baseURL!, "gerant"))("POST", `stock/operations/${id}/cancel`);
  await page.goto(page.url().replace("/traiter", ""));
  await expect.poll(() => isKept(page, `"stock","draft",${id}`)).toBe(false);
});

test("a form that was opened without a network takes its first values once they are read", async ({ page }) => {
  const tables = /lookup\/(location|picking-type)/;
  await signIn(page, "gerant", "stock/operations");
  await page.route(tables, (route) => route.abort());
  await page.goto("/erp/pharmacie-du-lac/stock/operations/nouvelle?code=incoming");
  await expect(page.getByRole("heading", { name: "Nouvelle réception" })).toBeVisible();
  await page.getByRole("textbox", { name: "Document d'origine" }).fill("BL-7");
  await expect(page.getByRole("button", { name: /^Départ/ })).not.toHaveAccessibleName(/Fournisseurs/);
  await page.unroute(tables);
  await page.context().setOffline(true);
  await page.context().setOffline(false);
  await expect(page.getByRole("button", { name: /^Départ/ })).toHaveAccessibleName(/Fournisseurs/);
  await expect(page.getByRole("button", { name: /^Arrivée/ })).toHaveAccessibleName(/Magasin/);
  await expect(page.getByRole("textbox", { name: "Document d'origine" })).toHaveValue("BL-7");
});

test("a receipt that was a scrap for a moment still comes from the vendors", async ({ page }) => {
  await signIn(page, "gerant", "stock/operations/nouvelle?code=incoming");
  const source = page.getByRole("button", { name: /^Départ/ });
  await expect(source).toHaveAccessibleName(/Fournisseurs/);
  await page.getByRole("radio", { name: "Rebut" }).click();
  await expect(page.getByRole("button", { name: /^Pris dans/ })).toHaveAccessibleName(/Magasin/);
  await page.getByRole("radio", { name: "Transfert" }).click();
  await expect(source).toHaveAccessibleName(/Fournisseurs/);
});

test("more than there is is scrapped only on purpose, and once although the answer is lost", async ({
  page,
  baseURL,
}) => {
  const api = await signInApi(baseURL!, "gerant");
  const { id } = (await api("POST", "stock/products", { name: "Flacon", code: "FLA-1" })).body;
  await signIn(page, "gerant", "stock/operations/nouvelle?nature=scrap");
  await press(page, /^Article/);
  await page.getByRole("dialog").getByRole("searchbox").fill("FLA-1");
  await page.getByRole("dialog").getByText("Flacon", { exact: true }).click();
  await page.getByRole("textbox", { name: "Quantité" }).fill("3");
  await press(page, "Mettre au rebut");
  await expect(page.getByText(/il n'y a que 0 Unité dans Magasin/)).toBeVisible();
  await controls.fault("/scraps$", "lost", { method: "POST" });
  await press(page, "Rebuter quand même");
  await expect(page.getByText(/^Le serveur ne répond pas/)).toBeVisible();
  await press(page, "Mettre au rebut");
  await expect(page.getByText(/^C'est enregistré dans l'espace/)).toBeVisible({ timeout: 15_000 });
  expect((await api("GET", `stock/products/${id}`)).body.onHand).toBe(-3);
});

test("a scanned code that no product has becomes a new product's, sign for sign", async ({ page }) => {
  await signIn(page, "gerant", "stock/articles");
  await expect(page.getByRole("button", { name: "Nouvel article" })).toBeVisible(); // they may make one
  await scan(page, "A%20 B/1");
  await press(page, "Créer l'article");
  await expect(page.getByRole("textbox", { name: "Code-barres" })).toHaveValue("A%20 B/1");
});
