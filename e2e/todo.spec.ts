import { expect, test } from "@playwright/test";
import { controlsOf, signIn as requestsAs } from "../local-platform/client";
import { signIn } from "./app";

test("a to-do added in the list and ticked without a network is done once it returns", async ({
  page,
  context,
  baseURL,
}) => {
  await controlsOf(baseURL!).reset();
  const gerant = await requestsAs(baseURL!, "gerant");
  const counts = async () => (await gerant("GET", "todo")).body.counts;
  const { open, done } = await counts();
  await signIn(page, "gerant", "todo?nouveau=1");
  const sheet = page.getByRole("dialog");
  const add = sheet.getByRole("button", { name: "Ajouter le to-do" });
  await add.click();
  await expect(sheet.getByText("Écrivez ce qu'il faut faire.")).toBeVisible();
  await sheet.getByRole("textbox", { name: "Ce qu'il faut faire" }).fill("Fermer le dépôt");
  await add.click();
  await expect(page.getByText("To-do ajouté : Fermer le dépôt")).toBeVisible();

  const tick = page.getByRole("checkbox", { name: "Marquer « Fermer le dépôt » comme fait" });
  await expect(tick).toBeVisible();
  await context.setOffline(true);
  await tick.click();
  await expect(page.getByText("Enregistré : envoi au retour du réseau.")).toBeVisible();
  await expect(tick).toBeHidden();
  await expect(page.getByRole("radio", { name: /^À faire/ })).toContainText(String(open));
  expect(await counts()).toEqual({ open: open + 1, done });
  await context.setOffline(false);
  await expect.poll(counts).toEqual({ open, done: done + 1 });
});
