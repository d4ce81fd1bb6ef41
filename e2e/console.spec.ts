import { expect, test } from "@playwright/test";
import { controlsOf } from "../local-platform/client";
import { signInAccount } from "./app";

test.beforeEach(({ baseURL }) => controlsOf(baseURL!).reset());

test("an incident is taken in charge and answered, once, although the answer is lost", async ({ page, baseURL }) => {
  await signInAccount(page, "support");
  await page.getByRole("button", { name: /^Incidents à traiter, 1/ }).click();
  await page.getByRole("button", { name: /^La caisse ne s'ouvre plus/ }).click();
  await page.getByRole("button", { name: "Prendre en charge" }).click();
  await expect(page.getByText("Incident pris en charge")).toBeVisible();
  await page.getByRole("textbox", { name: "Message" }).fill("Fermez l'application, puis rouvrez-la.");
  await page.getByRole("radio", { name: "En attente du client" }).click();
  await controlsOf(baseURL!).fault("/messages$", "lost", { method: "POST" });
  const send = page.getByRole("button", { name: "Envoyer", exact: true });
  await send.click();
  await expect(page.getByRole("alert")).toContainText("ne répond pas");
  await send.click();
  await expect(page.getByText("Message envoyé")).toBeVisible();
  await expect(page.getByRole("listitem").filter({ hasText: "puis rouvrez-la" })).toHaveCount(1);
  await expect(page.getByText("Olivier Ngoy a passé l'incident à « En attente du client »")).toBeVisible();
});

test("an administrator grants apps; support may only look", async ({ page, browser }) => {
  const support = await browser.newPage();
  await signInAccount(support, "support");
  await signInAccount(page, "admin");
  for (const member of [support, page]) {
    await member.getByRole("tab", { name: "Demandes" }).click();
    await member.getByRole("button", { name: /^Applications pour Boulangerie du Fleuve/ }).click();
  }
  await expect(support.getByText("Lecture seule : seul un administrateur installe ou refuse.")).toBeVisible();
  await page.getByRole("button", { name: "Installer l'application" }).click();
  await expect(page.getByText(/^Demande acceptée/)).toBeVisible();
  await page.getByRole("button", { name: /^Boulangerie du Fleuve, Fiche de l'espace/ }).click();
  await expect(page.getByText("Installation…")).toBeVisible();
});

test("a space is suspended after a question, never without the network", async ({ page, context }) => {
  await signInAccount(page, "admin");
  await page.getByRole("tab", { name: "Espaces" }).click();
  await page.getByRole("searchbox").fill("volcans");
  await page.getByRole("button", { name: /^Hôtel des Volcans/ }).click();
  const suspend = page.getByRole("button", { name: "Suspendre" });
  await suspend.click();
  await context.setOffline(true);
  await suspend.last().click();
  await expect(page.getByText(/^Cette action demande le réseau/)).toBeVisible();
  await expect(suspend).toHaveCount(1); // the question has gone
  await context.setOffline(false);
  await suspend.click();
  await suspend.last().click();
  await expect(page.getByRole("status")).toContainText("Espace suspendu");
  await expect(page.getByRole("button", { name: "Réactiver" })).toBeVisible();
});
