import { signIn as requestsAs } from "../local-platform/client";
import { signIn } from "./app";
import { controls, expect, type Page, test } from "./test";

const sent = async (method: string) =>
  (await controls.log()).filter((entry) => entry.method === method && /\/invoices(\/\d+)?$/.test(entry.path));

async function choose(page: Page, field: string, name: RegExp): Promise<void> {
  await page.getByRole("button", { name: new RegExp(`^${field}`) }).click();
  await page.getByRole("radio", { name }).first().click();
}
const paper = { name: "facture.png", mimeType: "image/png" };
/** The smallest picture there is. */
const PIXEL = "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";

test("a vendor's bill written without a network arrives once, with its photo", async ({ page, context, baseURL }) => {
  await signIn(page, "gerant", "facturation/nouveau?side=vendor");
  await choose(page, "Fournisseur", /Amani/);
  await context.setOffline(true);
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Galerie" }).click();
  await (await chooser).setFiles({ ...paper, buffer: Buffer.from(PIXEL, "base64") });
  await expect(page.getByRole("button", { name: "Reprendre" })).toBeVisible();

  await page.getByRole("button", { name: "Ligne libre" }).click();
  await page.getByRole("textbox", { name: "Description" }).fill("Transport");
  await page.getByRole("textbox", { name: "Prix unitaire" }).fill("12,50");
  await page.getByRole("button", { name: "Valider" }).click();
  await page.getByRole("button", { name: "Enregistrer le brouillon" }).click();
  await expect(page.getByText("Enregistré : partira au retour du réseau.")).toBeVisible();
  expect(await sent("POST")).toEqual([]);

  await context.setOffline(false);
  await expect.poll(async () => (await sent("POST")).map(({ status }) => status)).toEqual([200]);
  const gerant = await requestsAs(baseURL!, "gerant");
  const [bill] = (await gerant("GET", "facturation/invoices?side=vendor&filter=draft&limit=1")).body.items;
  expect(bill.total).toMatchObject({ amount: 12.5, currency: "USD" });
  const { attachments } = (await gerant("GET", `chatter/invoice/${bill.id}`)).body;
  expect(attachments).toHaveLength(1);
});

test("an invoice corrected on the phone keeps the lines that nobody touched", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const lines = [
    { label: "Consultation", quantity: 1, priceUnit: 30, discount: 10, taxIds: [] },
    { label: "Transport", quantity: 1, priceUnit: 5, taxIds: [] },
  ];
  const { body: draft } = await gerant("POST", "facturation/invoices", { partnerId: 12, lines });
  await signIn(page, "gerant", `facturation/${draft.id}/modifier`);
  await page.getByRole("button", { name: "Modifier Transport" }).click();
  await page.getByRole("button", { name: "Augmenter : Quantité" }).click();
  await page.getByRole("button", { name: "Valider" }).click();
  await page.getByRole("button", { name: "Modifier Consultation" }).click();
  const discount = page.getByRole("textbox", { name: "Remise" });
  await discount.click(); // once its sheet stands still
  const { y } = (await discount.boundingBox())!;
  await discount.fill("150");
  await expect(page.getByText("Ce sera 100 %.")).toBeVisible();
  expect((await discount.boundingBox())!.y).toBe(y); // it stays under the finger
  await discount.fill("0");
  await page.getByRole("button", { name: "Valider" }).click();
  await page.getByRole("button", { name: "Enregistrer les modifications" }).click();
  await expect(page.getByText("Brouillon modifié.")).toBeVisible();
  const { body: saved } = await gerant("GET", `facturation/invoices/${draft.id}`);
  expect(saved.lines.map(({ quantity, subtotal }: (typeof saved.lines)[0]) => [quantity, subtotal.amount])).toEqual([
    [1, 30],
    [2, 10],
  ]);
});

test("a product tapped twice while its sheet closes is billed once", async ({ page }) => {
  await signIn(page, "gerant", "facturation/nouveau");
  await page.getByRole("button", { name: "Ajouter un article" }).click();
  const product = page.getByRole("dialog").getByRole("button", { name: /ART-/ }).first();
  await product.dblclick();
  await expect(page.getByRole("dialog")).toBeHidden();
  await expect(page.getByRole("button", { name: /^Modifier / }).getByLabel(/× 1,/)).toBeVisible();
});

test("a product costs what it costs in the document's currency", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const digits = (text: string | null) => Number(text!.match(/([\d\s]+)FC/)![1]!.replace(/\s/g, ""));
  const addFirst = async () => {
    await page.getByRole("button", { name: "Ajouter un article" }).click();
    const product = page.getByRole("dialog").getByRole("button", { name: /ART-/ }).first();
    const price = await product.getByText(/(FC|\$)$/).textContent();
    await product.click();
    return price;
  };
  await signIn(page, "gerant", "facturation/nouveau?side=vendor");
  await choose(page, "Fournisseur", /Amani/);
  await addFirst();
  await choose(page, "Devise", /CDF/);
  const shown = await page
    .getByRole("button", { name: /^Modifier / })
    .getByLabel(/FC/)
    .getAttribute("aria-label");
  await page.getByRole("button", { name: "Enregistrer le brouillon" }).click();
  await page.waitForURL(/facturation\/\d+$/);
  const bill = (await gerant("GET", `facturation/invoices/${page.url().split("/").at(-1)}`)).body;
  expect(bill.lines[0].subtotal).toMatchObject({ amount: digits(shown), currency: "CDF" });

  const lines = [{ label: "Consultation", quantity: 1, priceUnit: 9000, taxIds: [] }];
  const { id } = (await gerant("POST", "facturation/invoices", { partnerId: 12, currencyId: bill.currencyId, lines }))
    .body;
  await page.goto(`/erp/pharmacie-du-lac/facturation/${id}/modifier`);
  const offered = await addFirst();
  await page.getByRole("button", { name: "Enregistrer les modifications" }).click();
  await expect(page.getByText("Brouillon modifié.")).toBeVisible();
  const invoice = (await gerant("GET", `facturation/invoices/${id}`)).body;
  expect(Math.abs(invoice.lines[1].unitPrice - digits(offered))).toBeLessThanOrEqual(1);
});
