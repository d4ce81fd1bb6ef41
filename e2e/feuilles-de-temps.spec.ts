import { expect, type Page, test } from "@playwright/test";
import { controlsOf } from "../local-platform/client";
import { signIn } from "./app";

let controls: ReturnType<typeof controlsOf>;
test.beforeEach(async ({ baseURL }) => {
  controls = controlsOf(baseURL!);
  await controls.reset();
});
const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last().click();

async function logTime(page: Page, hours: string) {
  await press(page, "Pointer du temps");
  await press(page, /^Projet/);
  await page.getByRole("radio", { name: "Inventaire annuel" }).click();
  await page.getByRole("radio", { name: hours, exact: true }).click();
  await press(page, "Enregistrer");
}

test("without a network hours go into a week never read, and are sent once", async ({ page, context }) => {
  await signIn(page, "caissier", "feuilles-de-temps");
  await expect(page.getByText(/^Pointages du|^Rien de pointé/)).toBeVisible();
  await context.setOffline(true);
  await press(page, "Semaine suivante");
  await expect(page.getByText("Pas encore consulté")).toBeVisible();
  await logTime(page, "4 h");
  const row = page.getByRole("button", { name: /^Inventaire annuel/ }).or(page.getByLabel(/^Inventaire annuel/));
  await expect(row.last()).toHaveAccessibleName(/En attente d'envoi, 4 h/);
  await expect(page.getByRole("tab", { name: /4 h, en attente d'envoi/ })).toBeVisible();

  await context.setOffline(false);
  await expect(row.last()).toHaveAccessibleName("Inventaire annuel, 4 h");
  const sent = (await controls.log()).filter(({ method, path }) => method === "POST" && /entries$/.test(path));
  expect(sent.map(({ status }) => status)).toEqual([200]);
});

test("an entry is corrected, then removed", async ({ page }) => {
  await signIn(page, "caissier", "feuilles-de-temps");
  await press(page, "Semaine suivante"); // nobody has logged anything there yet
  await expect(page.getByText("Rien de pointé ce jour")).toBeVisible();
  await logTime(page, "1 h");
  await expect(page.getByText("1 h pointées.")).toBeVisible();
  await press(page, /^Inventaire annuel/);
  await page.getByRole("radio", { name: "8 h", exact: true }).click();
  await press(page, "Enregistrer");
  await expect(page.getByText("Pointage corrigé.")).toBeVisible();
  await press(page, "Inventaire annuel, 8 h");
  await press(page, "Retirer ce pointage");
  await page.getByRole("dialog").getByRole("button", { name: "Retirer ce pointage" }).click();
  await expect(page.getByText("Pointage retiré.")).toBeVisible();
  await expect(page.getByText("Rien de pointé ce jour")).toBeVisible();
});

test("a correction that waits is corrected again, from what it says", async ({ page, context }) => {
  await signIn(page, "caissier", "feuilles-de-temps");
  await press(page, "Semaine suivante");
  await logTime(page, "1 h");
  await expect(page.getByText("1 h pointées.")).toBeVisible();
  const row = page.getByRole("button", { name: /^Inventaire annuel/ }).last();
  await expect(row).toBeVisible();
  await context.setOffline(true);
  await row.click();
  await page.getByRole("radio", { name: "4 h", exact: true }).click();
  await press(page, "Enregistrer");
  await expect(row).toHaveAccessibleName(/Correction en attente, 4 h/);
  await page.waitForTimeout(500); // sooner it would pass for the second half of a double tap
  await row.click();
  await expect(page.getByRole("radio", { name: "4 h", exact: true })).toBeChecked();
  await page.getByRole("textbox", { name: /^Ce qui a été fait/ }).fill("Réserve");
  await press(page, "Enregistrer");
  await expect(row).toHaveAccessibleName(/Réserve, Correction en attente, 4 h/);

  await context.setOffline(false);
  await expect(row).toHaveAccessibleName("Inventaire annuel, Réserve, 4 h");
  const sent = (await controls.log()).filter(({ method }) => method === "PATCH");
  expect(sent.map(({ status }) => status)).toEqual([200, 200]);
});
