import { signIn as requestsOf } from "../local-platform/client";
import { press, signIn, typeCode } from "./app";
import { expect, type Page, test } from "./test";

let gerant: Awaited<ReturnType<typeof requestsOf>>;
test.beforeEach(async ({ baseURL }) => {
  gerant = await requestsOf(baseURL!, "gerant");
});

async function scan(page: Page, code: string) {
  await press(page, "Scanner un article");
  await typeCode(page, code);
}
const lookup = async (code: string) => (await gerant("GET", `caisse/configs/1/lookup?code=${code}`)).body;

test("what a scanned code lacks is made at the till: the place on sale, or the whole article", async ({ page }) => {
  await gerant("POST", "stock/products", { name: "Tisane", salePrice: 3, barcode: "6009", availableInPos: false });
  await signIn(page, "gerant", "caisse/1/vente");
  await scan(page, "6009");
  await press(page, "Le vendre à cette caisse");
  await expect(page.getByText("Panier · 1 article")).toBeVisible();
  expect((await lookup("6009")).status).toBe("in_catalog");

  await scan(page, "lot-7b");
  await press(page, "Créer l'article");
  await press(page, "Créer et ajouter à la vente");
  await expect(page.getByText("Donnez un nom à l'article.")).toBeVisible();
  await expect(page.getByText(/^Saisissez un prix, ou/)).toBeVisible();
  await page.getByRole("textbox", { name: "Nom de l'article" }).fill("Miel");
  await page.getByRole("textbox", { name: "Prix de vente" }).fill("4,50");
  await press(page, "Créer et ajouter à la vente");
  await expect(page.getByText("Panier · 2 articles")).toBeVisible();
  expect(await lookup("lot-7b")).toMatchObject({ status: "in_catalog", product: { name: "Miel" } });
});

test("an article that is still being made when the cashier goes on joins no other sale", async ({ page }) => {
  await signIn(page, "gerant", "caisse/1/vente");
  await press(page, /^Ajouter .* n° 2,/);
  await press(page, "Rechercher");
  await page.getByRole("searchbox").fill("Miel");
  await press(page, "Créer « Miel »");
  await page.getByRole("textbox", { name: "Prix de vente" }).fill("4,50");
  let release = () => {};
  const isNext = new Promise<void>((done) => {
    release = done;
  });
  await page.route("**/configs/1/products", async (route) => {
    await isNext;
    await route.continue();
  });
  await press(page, "Créer et ajouter à la vente");
  await press(page, "Retour");
  await press(page, /^Encaisser /);
  await press(page, /^Valider · /);
  await press(page, "Nouvelle vente");
  await expect(page.getByRole("searchbox")).toBeHidden(); // it was the last customer's
  release();
  await expect(page.getByText(/Miel.* est créé/)).toBeVisible();
  await expect(page.getByText("Panier vide")).toBeVisible();
});

/** The space sells more articles than the phone holds. */
const holdsFew = (page: Page) =>
  page.route("**/configs/1/catalog", async (route) => {
    const response = await route.fetch();
    if (response.status() === 304) return route.fulfill({ response }); // unchanged: the phone keeps these few
    const { products, ...catalog } = await response.json();
    await route.fulfill({ response, json: { ...catalog, truncated: true, products: products.slice(0, 9) } });
  });

test("an article that the phone doesn't hold is found by its name, and sold", async ({ page }) => {
  await gerant("POST", "stock/products", { name: "Zézette de mer", salePrice: 3, availableInPos: true });
  await holdsFew(page);
  await signIn(page, "gerant", "caisse/1/vente");
  await press(page, "Rechercher");
  const answers = /configs\/1\/products\?/;
  await page.getByRole("searchbox").fill("zezett");
  await expect(page.getByRole("button", { name: /^Ajouter Zézette de mer/ })).toBeVisible();
  await page.route(answers, (route) => route.fulfill({ status: 500, json: {} }));
  await page.getByRole("searchbox").fill("zezette"); // it stays there for the finger
  await press(page, /^Ajouter Zézette de mer/);
  await expect(page.getByText("Panier · 1 article")).toBeVisible();
  await expect(page.getByText("Catalogue limité", { exact: false })).toBeVisible(); // there may be others
  await page.getByRole("searchbox").fill("zezette b");
  await expect(page.getByRole("button", { name: "Réessayer" })).toBeVisible(); // not that there is none
  await page.unroute(answers);
  await page.getByRole("searchbox").fill("zezette bleue");
  await press(page, "Créer « zezette bleue »");
  await page.getByRole("textbox", { name: "Prix de vente" }).fill("4,50");
  await press(page, "Créer et ajouter à la vente");
  await expect(page.getByText("Panier · 2 articles")).toBeVisible();
  await press(page, /^Ajouter zezette bleue/); // it isn't offered to be made again
});

test("a blink of the network keeps no article out of the cart that only the space knows", async ({ page, context }) => {
  await gerant("POST", "stock/products", { name: "Zézette de mer", salePrice: 3, availableInPos: true });
  await holdsFew(page);
  await signIn(page, "gerant", "caisse/1/vente");
  await press(page, "Rechercher");
  await page.getByRole("searchbox").fill("zezette");
  const article = page.getByRole("button", { name: /^Ajouter Zézette de mer/ });
  await article.waitFor();
  await context.setOffline(true);
  await article.click();
  await press(page, /^Encaisser /);
  await expect(page.getByText(/\(Zézette de mer\)$/)).toBeVisible(); // the one to take out
  await context.setOffline(false);
  await press(page, /^Valider · /);
  await expect(page.getByText("Vente enregistrée")).toBeVisible();
});

test("a code never sells an article that only bears it in its name, and a cashier makes none", async ({ page }) => {
  await holdsFew(page);
  await signIn(page, "caissier", "caisse/1/vente");
  await scan(page, "112");
  await expect(page.getByText("Code inconnu")).toBeVisible();
  await expect(page.getByText("Demandez à un responsable de créer cet article.")).toBeVisible();
  await expect(page.getByText("Panier vide")).toBeVisible();
});
