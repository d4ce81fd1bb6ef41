import { controlsOf, signIn as requestsAs } from "../local-platform/client";
import { signIn } from "./app";
import { expect, type Page, test } from "./test";

let controls: ReturnType<typeof controlsOf>;
let gerant: Awaited<ReturnType<typeof requestsAs>>;
test.beforeEach(async ({ baseURL }) => {
  controls = controlsOf(baseURL!);
  await controls.reset();
  gerant = await requestsAs(baseURL!, "gerant");
});
const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last().click();
const addTask = async (name: string, more = {}) =>
  (await gerant("POST", "projets/projects/1/tasks", { name, ...more })).body;

test("a card moves on without a network, and a new task waits with it", async ({ page, context }) => {
  const { id } = await addTask("Repeindre la façade");
  await signIn(page, "gerant", "projets");
  await press(page, /^Nouvelle boutique de Goma/);
  const card = page.getByRole("button", { name: /^Repeindre la façade/ });
  await expect(card).toBeVisible();
  await press(page, "Nouvelle tâche");
  await expect(page.getByRole("button", { name: /^Étape.*À faire/ })).toBeVisible(); // the column in front
  await context.setOffline(true);
  await page.getByRole("textbox", { name: "Titre de la tâche" }).fill("Acheter les pinceaux");
  await press(page, "Créer la tâche");
  await card.click({ delay: 600 });
  await page.getByRole("radio", { name: "En cours", exact: true }).click();
  await expect(page.getByText("Tâche déplacée (En cours) : partira au retour du réseau.")).toBeVisible();

  await context.setOffline(false);
  await expect(page.getByRole("button", { name: /^Acheter les pinceaux/ })).toBeVisible();
  expect((await gerant("GET", `projets/tasks/${id}`)).body.stageName).toBe("En cours");
  const writes = (await controls.log()).filter(({ method, path }) => method !== "GET" && path.includes("/projets/"));
  expect(writes.map(({ status }) => status)).toEqual([200, 200, 200]); // with the one made above
});

test("a task is edited, done and opened again", async ({ page }) => {
  const { id } = await addTask("Compter les cartons", { allocatedHours: 12, deadline: "2030-01-15" });
  await signIn(page, "gerant", `projets/tache/${id}`);
  await press(page, "Modifier");
  await page.getByRole("textbox", { name: /^Heures prévues/ }).press("End");
  for (const key of ["Backspace", "Backspace"]) await page.keyboard.press(key); // "1" was there in between
  await press(page, "Enregistrer la tâche");
  await expect(page.getByText("Tâche enregistrée.")).toBeVisible();
  await expect(page.getByText("12 h")).toHaveCount(0);
  await press(page, "Marquer comme faite");
  await expect(page.getByText("Tâche faite.")).toBeVisible();
  await press(page, "Rouvrir");
  await expect(page.getByText("Tâche rouverte.")).toBeVisible();
  const { state, allocatedHours } = (await gerant("GET", `projets/tasks/${id}`)).body;
  expect([state, allocatedHours]).toEqual(["in_progress", 0]);
});
