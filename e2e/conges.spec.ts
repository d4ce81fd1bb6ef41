import { expect, type Page, test } from "@playwright/test";
import { controlsOf } from "../local-platform/client";
import { signIn } from "./app";

let controls: ReturnType<typeof controlsOf>;
test.beforeEach(async ({ baseURL }) => {
  controls = controlsOf(baseURL!);
  await controls.reset();
});
const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last().click();

test("an employee asks for an afternoon, and takes it back", async ({ page }) => {
  await signIn(page, "caissier", "conges");
  await press(page, "Demander un congé");
  await press(page, /^Type de congé/);
  await page.getByRole("radio", { name: /^Congés payés/ }).click();
  await page.getByRole("switch", { name: /^Demi-journée/ }).click();
  await press(page, /^Jour/);
  for (let month = 0; month < 4; month += 1) await press(page, "Mois suivant"); // beyond the sample data
  await press(page, /^mardi (8|9|1[0-4]) /);
  await page.getByRole("radio", { name: "Après-midi" }).click();
  await press(page, "Envoyer la demande");
  await expect(page.getByText("Demande envoyée : 0,5 jour.")).toBeVisible();

  await press(page, /Après-midi.*En attente/s);
  await press(page, "Retirer la demande");
  await page.getByRole("dialog").getByRole("button", { name: "Retirer la demande" }).click();
  await expect(page.getByText("Demande retirée.")).toBeVisible();
  await expect(page.getByRole("button", { name: /Après-midi.*En attente/s })).toHaveCount(0);
});

test("an approval whose answer is lost shows as made, and isn't offered again", async ({ page }) => {
  await signIn(page, "gerant", "conges?vue=valider");
  await press(page, /En attente/);
  await controls.fault("/approve$", "lost", { method: "POST" });
  await press(page, "Valider");
  await page.getByRole("dialog").getByRole("button", { name: "Valider" }).click();
  await expect(page.getByLabel("Étape 2 sur 2 : Validé")).toBeVisible();
  await expect(page.getByRole("button", { name: "Valider" })).toHaveCount(0);
});

test("without a network a request that was listed opens, and nothing can be decided", async ({ page, context }) => {
  await signIn(page, "gerant", "conges?vue=valider");
  await expect(page.getByRole("button", { name: /En attente/ }).last()).toBeVisible();
  await context.setOffline(true);
  await press(page, /En attente/);
  await expect(page.getByText("Durée calculée par l'espace")).toBeVisible();
  await expect(page.getByRole("button", { name: "Valider" })).toBeDisabled();
});
