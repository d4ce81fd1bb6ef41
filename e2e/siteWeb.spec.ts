/*
 * Looks at the web shop through two accounts. The manager goes from the figures to filtered lists,
 * then to an order, its customer and its PDF; the cashier finds explanations in place of the
 * orders. Both enter through the same screen, so the differences come from the account alone.
 */
import { signIn } from "./app";
import { expect, test } from "./test";

test("from the shop's figures to an order, its customer and its PDF", async ({ page, context }) => {
  await signIn(page, "gerant", "site-web");
  await page.getByRole("button", { name: /^À facturer, / }).click();
  await expect(page.getByRole("radio", { name: "À facturer" })).toBeChecked();
  await page.getByRole("button", { name: "Retour" }).last().click();
  await page.getByRole("button", { name: /^Paniers en cours, / }).click();
  await expect(page.getByRole("radio", { name: "Paniers" })).toBeChecked();
  await page.getByRole("radio", { name: "Commandes", exact: true }).click();
  await page
    .getByRole("button", { name: /, À facturer, / })
    .first()
    .click();
  await expect(page.getByText("Contacter le client")).toBeVisible();
  // The download is listened for before the click, since the event could otherwise pass unnoticed.
  const saved = page.waitForEvent("download");
  await page.getByRole("button", { name: "Partager le PDF" }).click();
  expect((await saved).suggestedFilename()).toMatch(/^S\d+\.pdf$/);
  await context.setOffline(true);
  // Sharing needs the network, so the button is disabled and the reason is written out.
  await expect(page.getByRole("button", { name: "Partager le PDF" })).toBeDisabled();
  await expect(page.getByText("Partager le PDF demande le réseau.")).toBeVisible();
});

test("a cashier is told whose the shop and the pages are", async ({ page }) => {
  await signIn(page, "caissier", "site-web");
  await expect(page.getByText(/^Les commandes de la boutique se consultent/)).toBeVisible();
  await expect(page.getByRole("button", { name: "Tout voir" })).toHaveCount(0);
  await expect(page.getByRole("button", { name: "Ouvrir le site" })).toBeVisible();
  // Leaving out the button isn't enough: the address of the orders, entered directly, must also
  // explain that they are reserved.
  await page.goto("/erp/pharmacie-du-lac/site-web/commandes");
  await expect(page.getByText("Commandes réservées aux ventes")).toBeVisible();
});
