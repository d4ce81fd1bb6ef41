import { expect, test } from "@playwright/test";
import { controlsOf, signIn as requestsOf } from "../local-platform/client";
import { signIn } from "./app";

test("an order kept at a table through a lost answer stands there once, grows, and is paid", async ({
  page,
  baseURL,
}) => {
  const controls = controlsOf(baseURL!);
  await controls.reset();
  const gerant = await requestsOf(baseURL!, "gerant");
  const atTable = async () => {
    const { tables } = (await gerant("GET", "caisse/configs/3/floors")).body;
    return tables.find(({ name }: { name: string }) => name === "1").orderIds;
  };
  const button = (name: string | RegExp) => page.getByRole("button", { name });
  const products = button(/^Ajouter /);

  await signIn(page, "gerant", "caisse/3/salle");
  await button(/^Table 1, Libre/).click();
  await products.nth(0).click();
  await controls.fault("caisse/orders$", "cut");
  await button("Garder à la table").click();
  await expect(page.getByText("Commande gardée à la table 1")).toBeVisible({ timeout: 15_000 });
  await expect(page.getByText("Panier vide")).toBeVisible();
  const [order, ...others] = await atTable();
  expect(others).toEqual([]);

  await button("Retour").click();
  await button(/^Table 1, 1 commande/).click();
  await expect(page.getByText("Panier · 1 article")).toBeVisible();
  await products.nth(1).click();
  await button("Garder à la table").click();
  await expect(button(/^Table 1, 1 commande/)).toBeVisible();
  expect(await atTable()).toEqual([order]);
  await page.waitForTimeout(500); // sooner, the same table again would pass for a double tap

  await button(/^Table 1, 1 commande/).click();
  await button(/^Encaisser /).click();
  await button(/^Valider · /).click();
  await expect(page.getByText("Vente enregistrée")).toBeVisible();
  await button("Retour à la salle").click();
  await expect(button(/^Table 1, Libre/)).toBeVisible();
  const { body } = await gerant("GET", `caisse/orders/${order}`);
  expect([body.state, body.lines.length]).toEqual(["paid", 2]);
});
