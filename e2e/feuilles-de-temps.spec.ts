import { signIn as requestsAs } from "../local-platform/client";
import { addDays, todayIso, weekStart } from "../src/core/dates";
import { erase, inSheet, press, rest, sent, signIn } from "./app";
import { controls, expect, type Page, test } from "./test";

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
  await erase(page.getByRole("textbox", { name: "Durée" }));
  await press(page, "Enregistrer");
  await expect(page.getByText(/^Une durée va d.un quart d.heure/)).toBeVisible();
  await page.getByRole("radio", { name: "8 h", exact: true }).click();
  await press(page, "Enregistrer");
  await expect(page.getByText("Pointage corrigé.")).toBeVisible();
  await press(page, "Inventaire annuel, 8 h");
  const description = page.getByRole("textbox", { name: /^Ce qui a été fait/ });
  await description.fill("Réserve");
  await expect(page.getByRole("button", { name: "Retirer ce pointage" })).toBeInViewport();
  await press(page, "Retirer ce pointage");
  await controls.fault("/entries/", { status: 422, code: "timesheet_locked" }, { method: "DELETE" });
  const remove = page.getByRole("dialog").getByRole("button", { name: "Retirer ce pointage" });
  await remove.click();
  await expect(page.getByText("L'opération n'a pas abouti. Réessayez dans un instant.")).toBeVisible();
  await expect(description).toHaveValue("Réserve");
  await remove.click();
  await expect(page.getByText("Pointage retiré.")).toBeVisible();
  await expect(page.getByText("Rien de pointé ce jour")).toBeVisible();
});

test("hours that were just saved are corrected before their week could be read again", async ({ page, context }) => {
  await signIn(page, "caissier", "feuilles-de-temps");
  await press(page, "Semaine suivante");
  await expect(page.getByText("Rien de pointé ce jour")).toBeVisible();
  await controls.fault("/week\\?", "cut", { times: 20 });
  await logTime(page, "1 h");
  await expect(page.getByText("1 h pointées.")).toBeVisible();
  await context.setOffline(true);
  await press(page, "Inventaire annuel, 1 h");
  await page.getByRole("radio", { name: "4 h", exact: true }).click();
  await press(page, "Enregistrer");
  await expect(page.getByRole("button", { name: /^Inventaire annuel/ })).toHaveAccessibleName(
    /Correction en attente, 4 h/,
  );
  await context.setOffline(false);
  await expect(page.getByRole("button", { name: "Inventaire annuel, 4 h" })).toHaveCount(1);
});

test("hours whose answer was lost open only once their week was read again", async ({ page }) => {
  await signIn(page, "caissier", "feuilles-de-temps");
  await press(page, "Semaine suivante");
  await expect(page.getByText("Rien de pointé ce jour")).toBeVisible();
  await controls.fault("/entries$", "lost", { method: "POST" });
  await controls.fault("/week\\?", "cut", { times: 20 });
  await logTime(page, "1 h");
  await expect.poll(() => sent(/entries$/)).toEqual([200, 409]); // the space knows it, and doesn't say under which id
  await expect(page.getByLabel("Inventaire annuel, 1 h")).toBeVisible();
  await expect(page.getByRole("button", { name: "Inventaire annuel, 1 h" })).toHaveCount(0);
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
  await rest(page);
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

test("a correction whose form was left on a slow line doesn't undo the next one", async ({ page }) => {
  await signIn(page, "caissier", "feuilles-de-temps");
  await press(page, "Semaine suivante");
  await logTime(page, "1 h");
  const row = page.getByRole("button", { name: /^Inventaire annuel/ }).last();
  await row.click();
  await page.getByRole("radio", { name: "4 h", exact: true }).click();
  await controls.fault("/entries/", { delay: 5000 }, { method: "PATCH" });
  await press(page, "Enregistrer");
  await page.getByRole("button", { name: "Retour", exact: true }).last().click();
  await expect(page.getByText("Abandonner les modifications ?")).toHaveCount(0); // it is being saved
  await rest(page);
  await row.click();
  await page.getByRole("radio", { name: "2 h", exact: true }).click();
  await expect(page.getByText(/^Une modification attend l'envoi/)).toBeVisible();
  await press(page, "Enregistrer");
  await expect(row).toHaveAccessibleName("Inventaire annuel, 2 h");
});

test("hours moved to this week without a network stand in it, and can be corrected there", async ({
  page,
  context,
}) => {
  await signIn(page, "caissier", "feuilles-de-temps");
  await expect(page.getByText(/^Pointages du|^Rien de pointé/)).toBeVisible();
  await press(page, "Semaine suivante");
  await logTime(page, "8 h");
  const row = page.getByRole("button", { name: /^Inventaire annuel.* 8 h$/ }).last();
  await expect(row).toHaveAccessibleName("Inventaire annuel, 8 h");
  await context.setOffline(true);
  await row.click();
  await press(page, /^Jour/);
  await inSheet(page, "Aujourd'hui");
  await press(page, "Enregistrer");
  await expect(page.getByText("Rien de pointé ce jour")).toBeVisible();
  await press(page, "Semaine précédente");
  await expect(row).toHaveAccessibleName(/Correction en attente/);
  await row.click();
  await page.getByRole("textbox", { name: /^Ce qui a été fait/ }).fill("Réserve");
  await press(page, "Enregistrer");
  await context.setOffline(false);
  await expect(row).toHaveAccessibleName("Inventaire annuel, Réserve, 8 h");
});

test("a manager steps through the team's weeks, and reads a colleague's days", async ({ page, baseURL }) => {
  const caissier = await requestsAs(baseURL!, "caissier");
  const date = addDays(weekStart(todayIso()), -7); // last week's Monday
  const [project] = (await caissier("GET", "feuilles-de-temps/projects")).body;
  const entry = { date, projectId: project.id, taskId: null, hours: 7.5, description: "Rayon du fond" };
  expect((await caissier("POST", "feuilles-de-temps/entries", entry)).status).toBe(200);

  await signIn(page, "gerant", "feuilles-de-temps/equipe");
  await press(page, "Semaine précédente");
  await press(page, /^Fiston Mwamba/);
  await expect(page).toHaveURL(new RegExp(`equipe/\\d+\\?start=${date}$`));
  await expect(page.getByText("Rayon du fond")).toBeVisible();
  await expect(page.getByText("7 h 30").first()).toBeVisible();
  await expect(page.getByRole("button", { name: "Pointer du temps" })).toHaveCount(0); // to read only
  await press(page, "Semaine suivante");
  await expect(page.getByText("Rayon du fond")).toBeHidden();
});
