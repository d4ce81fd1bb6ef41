import { signIn } from "./app";
import { expect, test } from "./test";

test("a meeting keeps what was typed while the network is away, and a colleague answers it", async ({
  page,
  context,
  browser,
}) => {
  await signIn(page, "gerant", "agenda/nouveau");
  await page.getByRole("textbox", { name: "Titre" }).fill("Visite du dépôt");
  await page.getByRole("radio", { name: "Toute la journée" }).click();
  await page.getByRole("button", { name: /^Participants/ }).click();
  await page.getByRole("checkbox", { name: "Fiston Mwamba" }).click();
  await page.getByRole("dialog").getByRole("button").last().click();
  await context.setOffline(true);
  const create = page.getByRole("button", { name: "Créer le rendez-vous" });
  await expect(create).toBeDisabled();
  await context.setOffline(false);
  await create.click();
  await expect(page.getByText("Rendez-vous créé : Visite du dépôt")).toBeVisible();
  await expect(page.getByText("2 participants")).toBeVisible();

  const colleague = await browser.newPage();
  await signIn(colleague, "caissier", "agenda");
  await colleague.getByRole("button", { name: /Toute la journée, Visite du dépôt.*À répondre/ }).click();
  await colleague.getByRole("radio", { name: "Je participe" }).click();
  await expect(colleague.getByText("Réponse envoyée : vous participez.")).toBeVisible();
  await expect(colleague.getByRole("radio", { name: "Je participe" })).toBeChecked();
  await colleague.close();
});
