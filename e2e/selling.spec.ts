/*
 * Checks the way from quotation to invoice, along with credit notes, customer addresses and the
 * product catalogue. Where a test needs a finished document, it builds one over the API and opens
 * it on the screen; otherwise the document is made by hand, partly without a network. The offline
 * tests load what they need, cut the connection, queue a write and then poll sent until that write
 * was answered. Totals and stored documents are compared only after that.
 */
import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, press, sent, signIn, untilStocked } from "./app";
import { expect, type Page, test } from "./test";

/**
 * Searches by product code and picks the hit. The code has to lead to a single button, because
 * Playwright refuses to click when several match.
 */
async function addProduct(page: Page, code: string): Promise<void> {
  await page.getByRole("button", { name: "Ajouter un article" }).click();
  await page.getByRole("dialog").getByRole("searchbox").fill(code);
  await page.getByRole("button", { name: new RegExp(code) }).click();
}

test("a quotation written without a network becomes an order and its invoice", async ({ page, context, baseURL }) => {
  await signIn(page, "gerant", "ventes");
  await expect(page.getByRole("button", { name: "Nouveau devis" })).toBeVisible();
  // Customers and products must be on the phone before the connection is cut, since the quotation
  // is filled in entirely offline.
  await untilStocked(page);
  await context.setOffline(true);
  await page.getByRole("button", { name: "Nouveau devis" }).click();
  await page.getByRole("button", { name: /^Client/ }).click();
  await page
    .getByRole("radio", { name: /Amani Bahati/ })
    .first()
    .click();
  await addProduct(page, "ART-0003");
  await addProduct(page, "ART-0004");
  await addProduct(page, "ART-0003"); // once more: two pieces in one line
  await page.getByRole("button", { name: "Enregistrer le devis" }).click();
  await expect(page.getByText("Enregistré : partira au retour du réseau.")).toBeVisible();

  await context.setOffline(false);
  // A list with a single 200 proves both that the quotation left the phone and that it wasn't sent
  // twice. Reading orders before this would find an older one.
  await expect.poll(() => sent(/ventes\/orders$/)).toEqual([200]);
  const gerant = await requestsAs(baseURL!, "gerant");
  // The list is limited to one entry, which is taken to be the order just sent.
  const [{ id, reference }] = (await gerant("GET", "ventes/orders?limit=1")).body.items;
  const { body: order } = await gerant("GET", `ventes/orders/${id}`);
  // Three additions give two lines: the first product was chosen twice and has quantity 2, the
  // other has 1.
  expect(order.lines.map(({ quantity }: (typeof order.lines)[0]) => quantity)).toEqual([2, 1]);

  await page.goto(`/erp/pharmacie-du-lac/ventes/${id}`);
  // The order has to be confirmed before it can be invoiced. Both steps use the same name for the
  // button on the page and the one in the sheet that confirms it.
  for (const step of ["Confirmer la commande", "Créer la facture"]) {
    await page.getByRole("button", { name: step }).click();
    await inSheet(page, step);
  }
  await expect(page.getByText("Facture créée en brouillon.")).toBeVisible();
  await page
    .getByRole("button", { name: /Facture/ })
    .first()
    .click();
  await expect(page.getByText("Facture brouillon")).toBeVisible();
  await expect(page.getByRole("button", { name: /Commande/ }).first()).toBeVisible();
  expect(reference).toMatch(/^S/);

  await press(page, "Plus d'actions");
  await press(page, "Annuler la facture");
  await inSheet(page, "Annuler la facture");
  await expect(page.getByText("Facture annulée.")).toBeVisible();
  // Going back shows the order, which must offer invoicing again now that its only invoice is
  // cancelled.
  await press(page, "Retour");
  await expect(page.getByRole("button", { name: "Créer la facture" })).toBeVisible(); // it can be invoiced again
});

test("a credit note that is dropped leaves its invoice due, and says so", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  // One piece at 100 without taxes makes a total of exactly 100, the amount compared at the end.
  const lines = [{ label: "Consultation", quantity: 1, priceUnit: 100, taxIds: [] }];
  const { id } = (await gerant("POST", "facturation/invoices", { partnerId: 12, lines })).body;
  // The invoice is posted before the credit note is made from it, so there is an amount due that
  // the note could have reduced.
  await gerant("POST", `facturation/invoices/${id}/post`, {});
  const note = (await gerant("POST", `facturation/invoices/${id}/refund`, {})).body;
  await signIn(page, "gerant", `facturation/${note.id}`);
  await expect(page.getByRole("button", { name: "Valider l'avoir" })).toBeVisible();
  await press(page, "Plus d'actions");
  await press(page, "Abandonner l'avoir");
  await inSheet(page, "Abandonner l'avoir");
  await expect(page.getByText("Avoir abandonné : la facture ne change pas.")).toBeVisible();
  expect((await gerant("GET", `facturation/invoices/${id}`)).body.residual.amount).toBe(100);
});

test("an invoice knows the address that its customer was just given", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const { id: partnerId } = (await gerant("POST", "contacts", { name: "Dépôt Nyota" })).body;
  const lines = [{ label: "Consultation", quantity: 1, priceUnit: 100, taxIds: [] }];
  const { id } = (await gerant("POST", "facturation/invoices", { partnerId, lines })).body;
  await gerant("POST", `facturation/invoices/${id}/post`, {});
  // The invoice is opened while its customer has no e-mail address yet. The address is added
  // afterwards, so the sending sheet shows the right one only if the earlier reading isn't simply
  // used again.
  await signIn(page, "gerant", `facturation/${id}`);
  await press(page, "Plus d'actions");
  await press(page, "Fiche du client");
  await press(page, "Modifier");
  await page.getByRole("textbox", { name: "E-mail" }).fill("nyota@exemple.cd");
  await press(page, "Enregistrer");
  await expect(page.getByText("nyota@exemple.cd").last()).toBeVisible();
  await press(page, "Retour");
  await press(page, "Plus d'actions");
  await press(page, "Envoyer par e-mail");
  await expect(page.getByText(/part à nyota@exemple\.cd/)).toBeVisible();
});

test("a quotation changed without a network shows its new total before anyone confirms it", async ({
  page,
  context,
}) => {
  await signIn(page, "gerant", "ventes?filtre=quotations");
  await page
    .getByRole("button", { name: /Devis envoyé/ })
    .first()
    .click();
  await page.getByRole("button", { name: "Modifier" }).click();
  await page
    .getByRole("button", { name: /n° \d+/ })
    .first()
    .click();
  // The line's sheet is already open when the connection goes, so price, quantity and saving all
  // happen offline.
  await context.setOffline(true);
  const line = page.getByRole("dialog");
  await line.getByRole("textbox", { name: "Prix unitaire" }).fill("1000");
  await line.getByRole("textbox", { name: "Quantité" }).fill("2");
  await line.getByRole("button", { name: "Valider" }).click();
  await page.getByRole("button", { name: "Enregistrer le devis" }).click();
  await expect(page.getByText(/Une modification attend l'envoi/)).toBeVisible();
  // As long as the change hasn't been sent, nobody may confirm the order, because the platform
  // still holds the old price and quantity.
  await expect(page.getByRole("button", { name: "Confirmer la commande" })).toBeHidden();

  await context.setOffline(false);
  await expect.poll(() => sent(/ventes\/orders\/\d+$/)).toEqual([200]);
  await expect(page.getByRole("button", { name: "Confirmer la commande" })).toBeVisible();
  // Two pieces at 1000 make 2000. The dots in the pattern stand for whichever space characters the
  // number format puts between thousands and before the currency sign.
  await expect(page.getByText(/^2.000,00.\$$/)).toBeVisible();
});

test("a catalogue that can't be read is neither empty nor loading, and can be read again", async ({ page }) => {
  const refusal = { status: 422, json: { code: "odoo_error", message: "" } };
  // Both routes are set before signing in, so that no product reaches the phone through either of
  // them.
  await page.route("**/ventes/catalog", (route) => route.fulfill(refusal));
  await page.route("**/preload/products*", (route) => route.abort()); // else the phone has it from there
  await signIn(page, "gerant", "ventes/nouveau");
  await page.getByRole("button", { name: "Ajouter un article" }).click();
  const picker = page.getByRole("dialog");
  await expect(picker.getByText(/^Une erreur s'est produite dans l'espace/)).toBeVisible();
  // Only the catalogue is opened again. The preload stays cut, so the products that appear must
  // come from the retry.
  await page.unroute("**/ventes/catalog");
  await picker.getByRole("button", { name: "Réessayer" }).click();
  await expect(picker.getByRole("button", { name: /ART-/ }).first()).toBeVisible();
});
