import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, press, signIn, untilKept } from "./app";
import { controls, expect, test } from "./test";

test("a request that left without a network is ordered, received and billed once", async ({
  page,
  context,
  baseURL,
}) => {
  await signIn(page, "gerant", "achats/nouveau");
  await press(page, /^Fournisseur/);
  await page
    .getByRole("radio", { name: /Amani Mukendi/ })
    .first()
    .click();
  await press(page, "Ajouter un article");
  const found = page.waitForResponse(/products\?q=ART-0003/); // until then the rows change under the finger
  await page.getByRole("dialog").getByRole("searchbox").fill("ART-0003");
  await found;
  await press(page, /ART-0003/);
  await context.setOffline(true);
  await press(page, "Enregistrer la demande de prix");
  await expect(page.getByText("Enregistré : partira au retour du réseau.")).toBeVisible();

  await context.setOffline(false);
  const gerant = await requestsAs(baseURL!, "gerant");
  const newest = async () => (await gerant("GET", "achats/orders?limit=1")).body.items[0];
  await expect.poll(async () => (await newest()).vendor).toBe("Amani Mukendi");
  const { id } = await newest();

  await page.goto(`/erp/pharmacie-du-lac/achats/${id}`);
  await press(page, "Confirmer la commande");
  await inSheet(page, "Confirmer la commande");
  await expect(page.getByText("reçu 0/1")).toBeVisible();
  await expect(page.getByRole("button", { name: /^1 Réception/ })).toBeVisible();

  await controls.fault("/bill$", "lost", { method: "POST" });
  await press(page, "Créer la facture");
  await expect(page.getByRole("button", { name: /^1 Facture/ })).toBeVisible();
  await expect(page.getByRole("button", { name: "Créer la facture" })).toBeHidden();
});

test("what was chosen before the vendor costs what that vendor asks", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const [vendor] = (await gerant("GET", "achats/suppliers?limit=1")).body.items;
  const priceAt = async (query: string) => {
    const [{ price }] = (await gerant("GET", `achats/products?q=ART-0003${query}`)).body;
    return new RegExp(price.amount.toFixed(2).replace(".", ","));
  };
  const [cost, asked] = [await priceAt(""), await priceAt(`&vendor=${vendor.id}`)];
  expect(cost).not.toEqual(asked);
  await signIn(page, "gerant", "achats/nouveau");
  await press(page, "Ajouter un article");
  await page.getByRole("dialog").getByRole("searchbox").fill("ART-0003");
  await press(page, /ART-0003/);
  const line = page.getByRole("button", { name: /^Modifier / }).last();
  await expect(line).toContainText(cost);
  await press(page, /^Fournisseur/);
  await page
    .getByRole("radio", { name: new RegExp(vendor.name) })
    .first()
    .click();
  await expect(line).toContainText(asked);
});

test("a request that is saved before its vendor's prices have come asks about no changes", async ({ page }) => {
  await signIn(page, "gerant", "achats/nouveau");
  await press(page, "Ajouter un article");
  await page.getByRole("dialog").getByRole("searchbox").fill("ART-0003");
  await press(page, /ART-0003/);
  await controls.fault("/achats/products", { delay: 1500 });
  await controls.fault("/achats/orders$", { delay: 2000 }, { method: "POST" });
  await press(page, /^Fournisseur/);
  await page
    .getByRole("radio", { name: /Amani Mukendi/ })
    .first()
    .click();
  await press(page, "Enregistrer la demande de prix");
  await expect(page).toHaveURL(/achats\/\d+$/);
});

test("a negotiated price outlives a change of the request, until another vendor is asked", async ({
  page,
  baseURL,
}) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const { items } = (await gerant("GET", "achats/suppliers?limit=2")).body;
  const [vendor, other] = items;
  const [product] = (await gerant("GET", `achats/products?vendor=${vendor.id}`)).body;
  const lines = [{ productId: product.id, quantity: 2, priceUnit: 1.11 }];
  const { id } = (await gerant("POST", "achats/orders", { vendorId: vendor.id, vendorReference: "PF-7", lines })).body;
  const stored = async () => {
    const { vendorReference, lines: kept } = (await gerant("GET", `achats/orders/${id}`)).body;
    return [vendorReference, kept[0].priceUnit.amount];
  };
  await signIn(page, "gerant", `achats/${id}`);
  await press(page, "Plus d'actions");
  await press(page, "Modifier");
  await page.getByRole("textbox", { name: "Référence du fournisseur" }).fill("");
  await press(page, "Enregistrer");
  await expect(page).toHaveURL(new RegExp(`achats/${id}$`));
  expect(await stored()).toEqual([null, 1.11]);

  await press(page, "Plus d'actions");
  await press(page, "Modifier");
  await press(page, /^Fournisseur/);
  await page
    .getByRole("radio", { name: new RegExp(other.name) })
    .first()
    .click();
  await press(page, "Enregistrer");
  await expect(page).toHaveURL(new RegExp(`achats/${id}$`));
  expect((await stored())[1]).not.toBe(1.11);

  await gerant("POST", `achats/orders/${id}/confirm`, {});
  await page.goto(`/erp/pharmacie-du-lac/achats/${id}`);
  await untilKept(page, '"canEdit":false'); // a form waits only so long for something newer than the phone's copy
  await page.goto(`${page.url()}/modifier`);
  await expect(page.getByText(/^Cette demande de prix ne se modifie plus/)).toBeVisible();
});

test("a code scanned while the network is away is told as that, and another can be scanned", async ({
  page,
  context,
}) => {
  await signIn(page, "gerant", "achats/nouveau");
  await press(page, /^Scanner/);
  await press(page, "Saisir le code");
  await page.getByRole("textbox", { name: "Code", exact: true }).fill("6001000000101");
  await context.setOffline(true);
  await page.keyboard.press("Enter");
  await expect(page.getByText(/^Le serveur ne répond pas/)).toBeVisible();
  await expect(page.getByRole("button", { name: /^Scanner/ }).last()).toBeEnabled();
  await context.setOffline(false);
  await expect(page.getByText("Aucune ligne pour l'instant.")).toBeVisible();
});
