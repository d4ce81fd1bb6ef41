import { expect, test } from "@playwright/test";
import { controlsOf } from "../local-platform/client";

test.beforeEach(({ baseURL }) => controlsOf(baseURL!).reset());

test("an employee signs in, stays signed in, and signs out", async ({ page }) => {
  await page.goto("/");
  await page.getByRole("button", { name: "Je travaille dans un espace" }).click();
  await page.getByLabel("Nom de l'espace").fill("pharmacie-du-lac");
  await page.getByLabel("Identifiant").fill("gerant");
  await page.getByRole("textbox", { name: "Mot de passe" }).fill("faux");
  await page.getByRole("button", { name: "Se connecter", exact: true }).click();
  await expect(page.getByRole("alert")).toBeVisible();

  await page.getByRole("textbox", { name: "Mot de passe" }).fill("demo-tembra");
  await page.getByRole("button", { name: "Se connecter", exact: true }).click();
  await expect(page.getByText("Espérance Bahati")).toBeVisible();
  await page.reload();
  await expect(page.getByText("Espérance Bahati")).toBeVisible();

  await page.getByRole("button", { name: "Se déconnecter" }).click();
  await expect(page.getByRole("button", { name: "Je travaille dans un espace" })).toBeVisible();
});

test("an owner signs in with an account", async ({ page }) => {
  await page.goto("/");
  const opened = page.waitForEvent("popup", { timeout: 3000 }).catch(() => page);
  await page.getByRole("button", { name: /compte Mirovia/ }).click();
  const provider = await opened;
  await provider.getByRole("link", { name: /proprietaire/ }).click();
  await expect(page.getByText("Joséphine Mukendi")).toBeVisible();
});
