import { signIn as requestsAs } from "../local-platform/client";
import { press, signIn } from "./app";
import { controls, expect, type Page, test } from "./test";

let gerant: Awaited<ReturnType<typeof requestsAs>>;
test.beforeEach(async ({ baseURL }) => {
  gerant = await requestsAs(baseURL!, "gerant");
});
const amount = (page: Page, name: string) => page.getByRole("textbox", { name });

async function makeDraft(quantity: number) {
  const { items } = (await gerant("GET", "fabrication/boms?filter=manufacture")).body;
  const { body: bom } = await gerant("GET", `fabrication/boms/${items[0].id}`);
  const asked = { productId: bom.productId, bomId: bom.id, quantity };
  const { id } = (await gerant("POST", "fabrication/orders", asked)).body;
  return (await gerant("GET", `fabrication/orders/${id}`)).body;
}

test("less is made than planned: the rest becomes one order, although the answer was lost", async ({ page }) => {
  const { id } = await makeDraft(10);
  await signIn(page, "gerant", `fabrication/${id}`);
  await press(page, "Confirmer l'ordre");
  await press(page, "Démarrer");
  await press(page, "Démarrer la production");
  await expect(page.getByText("Production démarrée.")).toBeVisible();

  await press(page, "Produire et terminer");
  await amount(page, "Quantité produite").fill("8");
  await press(page, "Terminer l'ordre");
  await expect(page.getByRole("dialog").getByText(/^2\s/)).toBeVisible();
  await controls.fault("/produce$", "lost", { method: "POST" });
  await press(page, "Créer un reliquat");
  await expect(page.getByRole("button", { name: /1 Reliquat/ })).toBeVisible();
  await press(page, "Créer un reliquat"); // the question stays until it is answered; the order has its answer already
  await expect(page.getByText(/^C'est enregistré dans l'espace/)).toBeVisible();
  await expect(page.getByRole("dialog")).toBeHidden();

  const { body: order } = await gerant("GET", `fabrication/orders/${id}`);
  expect([order.state, order.produced]).toEqual(["done", 8]);
  expect(order.links.find(({ key }: { key: string }) => key === "backorders").count).toBe(1);
});

test("an order written without a network is sent once", async ({ page, context }) => {
  await signIn(page, "gerant", "fabrication");
  await press(page, "Nouvel ordre de fabrication");
  await press(page, /^Article à fabriquer/);
  await page.getByRole("radio").first().click();
  await expect(page.getByText(/^Par défaut/)).toBeVisible();
  await context.setOffline(true);
  await amount(page, "Quantité à produire").fill("12");
  await press(page, "Enregistrer le brouillon");
  await expect(page.getByText("Enregistré : partira au retour du réseau.")).toBeVisible();
  await context.setOffline(false);
  await page.getByRole("radio", { name: "Brouillons" }).click();
  await expect(page.getByRole("button", { name: /Brouillon, 12, / })).toBeVisible();
  const posts = (await controls.log()).filter(({ method, path }) => method === "POST" && path.endsWith("/orders"));
  expect(posts.map(({ status }) => status)).toEqual([200]);
});

test("a draft changed without a network waits, and its components follow the quantity", async ({ page, context }) => {
  const { id, components } = await makeDraft(10);
  await signIn(page, "gerant", `fabrication/${id}`);
  await press(page, "Modifier");
  await expect(amount(page, "Quantité à produire")).toHaveValue("10");
  await context.setOffline(true);
  await amount(page, "Quantité à produire").fill("5");
  await press(page, "Enregistrer");
  await expect(page.getByRole("button", { name: "Confirmer l'ordre" })).toBeHidden();
  await expect(page.getByText("Partager le PDF")).toBeVisible();

  await context.setOffline(false);
  await expect(page.getByRole("button", { name: "Confirmer l'ordre" })).toBeVisible();
  const { body: order } = await gerant("GET", `fabrication/orders/${id}`);
  expect(order.quantity).toBe(5);
  expect(order.components[0].demand).toBe(components[0].demand / 2);
});
