import { expect, type Page, test } from "@playwright/test";
import { controlsOf } from "../local-platform/client";
import { signIn, signInAccount } from "./app";

test.beforeEach(async ({ baseURL, page }) => {
  await controlsOf(baseURL!).reset();
  await signInAccount(page);
});

test("an app is asked for with what it needs, once", async ({ page, baseURL }) => {
  const controls = controlsOf(baseURL!);
  await page.goto("/plateforme/espaces/boulangerie-du-fleuve/ajouter");
  await page.getByRole("checkbox", { name: /^Boutique en ligne/ }).click();
  await expect(page.getByRole("checkbox", { name: /^Site web.*Ajoutée d'office/ })).toBeDisabled();
  await controls.fault("/app-requests$", "lost", { method: "POST" });
  const ask = page.getByRole("button", { name: "Demander ces 4 applications" });
  await ask.click();
  await expect(page.getByRole("alert")).toContainText("ne répond pas");
  await ask.click();
  await expect(page.getByText("Rien n'a été envoyé deux fois")).toBeVisible();
  await page.goto("/plateforme/demandes");
  await expect(page.getByRole("button", { name: /^Boutique en ligne, Boulangerie du Fleuve/ })).toHaveCount(1);
});

test("a problem reported without a network is sent when it is back, and answered", async ({ page, context }) => {
  await page.goto("/incidents/nouveau");
  await expect(page.getByText(/Décrivez ce qui ne va pas dans pharmacie-du-lac/)).toBeVisible();
  await context.setOffline(true);
  const send = page.getByRole("button", { name: "Enregistrer, envoi au retour du réseau" });
  await send.click();
  await expect(page.getByText("Décrivez le problème en quelques mots")).toBeVisible();
  await page.getByRole("textbox", { name: "En quelques mots" }).fill("Le tiroir reste fermé");
  await page.getByRole("textbox", { name: "Ce qui se passe" }).fill("Il ne s'ouvre plus depuis ce matin.");
  await send.click();
  await expect(page.getByText("En attente d'envoi")).toBeVisible();
  await context.setOffline(false);
  await page.getByRole("link", { name: /^Le tiroir reste fermé/ }).click();
  await answer(page, "C'était un câble.");
  await page.getByRole("button", { name: "Mon problème est réglé" }).click();
  await expect(page.getByText("Répondre le rouvre")).toBeVisible();
});

async function answer(page: Page, text: string) {
  await page.getByRole("textbox", { name: "Votre réponse" }).fill(text);
  await page.getByRole("button", { name: "Envoyer", exact: true }).click();
  await expect(page.getByRole("listitem").filter({ hasText: text })).toBeVisible();
}

test("the owner signs a lost phone out", async ({ page, browser }) => {
  const phone = await browser.newPage();
  await signIn(phone, "caissier");
  await page.goto("/plateforme/espaces/pharmacie-du-lac");
  await page.getByRole("button", { name: /^Fermer la session ouverte par Fiston Mwamba/ }).click();
  await page.getByRole("button", { name: "Fermer la session", exact: true }).click();
  await expect(page.getByText("Session fermée pour Fiston Mwamba")).toBeVisible();
  await phone.reload();
  await expect(phone.getByRole("button", { name: "Je travaille dans un espace" })).toBeVisible();
});

test("an employee has none of the account's pages, however they open", async ({ browser }) => {
  const page = await browser.newPage();
  await signIn(page, "caissier");
  for (const address of ["/plateforme/espaces", "/incidents/nouveau"]) {
    await page.goto(address);
    await expect(page).toHaveURL("/accueil");
  }
});
