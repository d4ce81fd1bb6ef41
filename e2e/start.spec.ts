import { expect, type Page, test } from "@playwright/test";
import { controlsOf } from "../local-platform/client";
import { signInAccount } from "./app";

test.beforeEach(async ({ baseURL, page }) => {
  await controlsOf(baseURL!).reset();
  await signInAccount(page);
});

const next = (page: Page) => page.getByRole("button", { name: "Continuer", exact: true }).click();

async function fillIn(page: Page, company: string) {
  await page.goto("/plateforme/demarrer?activite=restaurant");
  await next(page);
  await page.getByRole("textbox", { name: "Nom de l'entreprise" }).fill(company);
  await page.getByRole("button", { name: /^Secteur/ }).click();
  await page.getByRole("radio", { name: "Tourisme et hôtellerie" }).click();
  await page.getByRole("radio", { name: "1 à 5 personnes" }).click();
  await page.getByRole("button", { name: /^Ville/ }).click();
  await page.getByRole("radio", { name: "Goma" }).click();
  await next(page);
}

/** Mirovia's page opens by itself for the card; the person is signed in there already, or says who they are. */
async function confirmCard(page: Page) {
  const mirovia = page.waitForEvent("popup");
  await page.getByRole("button", { name: "Créer mon espace" }).click();
  await (await mirovia).getByRole("link", { name: /proprietaire/ }).click();
}

test("a space is asked for once, although the answer was lost", async ({ page, baseURL }) => {
  await fillIn(page, "Chez Maman Aline SARL");
  await expect(page.getByText("Adresse disponible")).toBeVisible();
  await next(page);
  await controlsOf(baseURL!).fault("^/spaces$", "lost", { method: "POST" });
  await confirmCard(page);
  await expect(page.getByRole("alert")).toContainText("ne répond pas");
  await page.getByRole("button", { name: "Créer mon espace" }).click();
  await expect(page).toHaveURL("/plateforme/espaces/chez-maman-aline");
  await expect(page.getByText("Étape 1 sur 4 : Base")).toBeVisible();
  await page.goto("/plateforme/espaces");
  await expect(page.getByRole("link", { name: /^Chez Maman Aline/ })).toHaveCount(1);
});

test("a form that was changed after a lost answer makes no second space", async ({ page, baseURL }) => {
  await fillIn(page, "Chez Maman Aline");
  await next(page);
  await controlsOf(baseURL!).fault("^/spaces$", "lost", { method: "POST" });
  await confirmCard(page);
  await expect(page.getByRole("alert")).toContainText("ne répond pas");
  await page.getByRole("button", { name: "Modifier : Adresse" }).click();
  await page.getByRole("textbox", { name: "Adresse" }).fill("maman-aline");
  await next(page);
  await page.getByRole("button", { name: "Créer mon espace" }).click();
  await expect(page).toHaveURL("/plateforme/espaces/chez-maman-aline");
  await page.goto("/plateforme/espaces");
  await expect(page.getByRole("link", { name: /Aline/ })).toHaveCount(1);
});

test("an address that is taken stops the form, and the form waits on the phone", async ({ page }) => {
  await fillIn(page, "Pharmacie du Lac");
  await expect(page.getByText(/déjà prise/)).toBeVisible();
  await next(page);
  await expect(page.getByText("Étape 3 sur 4")).toBeVisible();
  await page.waitForTimeout(600); // kept half a second after the last change
  await page.goto("/plateforme/demarrer");
  await expect(page.getByRole("textbox", { name: "Adresse" })).toHaveValue("pharmacie-du-lac");
});
