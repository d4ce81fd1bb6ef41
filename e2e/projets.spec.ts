/*
 * Drives the project screens in a browser while a second session, signed in over the API as the
 * same user, prepares tasks and reads back what was stored. Each test makes a task with addTask,
 * signs the page in, acts on the screen, and checks the screen, the stored task or the request
 * log. A lost network comes from the browser context, a slow answer from controls.fault, and a
 * refusal from a route on the page. The API session is renewed before each test, so addTask can
 * only be called from inside one.
 */
import { signIn as requestsAs } from "../local-platform/client";
import { erase, press, signIn } from "./app";
import { controls, expect, test } from "./test";

let gerant: Awaited<ReturnType<typeof requestsAs>>;
test.beforeEach(async ({ baseURL }) => {
  gerant = await requestsAs(baseURL!, "gerant");
});
/**
 * The fields in more are spread after the name, so a name given there would win. The answer's body
 * is handed back because the tests need the new id for addresses and later reads.
 */
const addTask = async (name: string, more = {}) =>
  (await gerant("POST", "projets/projects/1/tasks", { name, ...more })).body;

test("a card moves on without a network, and a new task waits with it", async ({ page, context }) => {
  const { id } = await addTask("Repeindre la façade");
  await signIn(page, "gerant", "projets");
  await press(page, /^Nouvelle boutique de Goma/);
  const card = page.getByRole("button", { name: /^Repeindre la façade/ });
  await expect(card).toBeVisible();
  // The form is opened while the network is still there, and its preselected column is waited for
  // before the connection is cut.
  await press(page, "Nouvelle tâche");
  await expect(page.getByRole("button", { name: /^Étape.*À faire/ })).toBeVisible(); // the column in front
  await context.setOffline(true);
  await page.getByRole("textbox", { name: "Titre de la tâche" }).fill("Acheter les pinceaux");
  await press(page, "Créer la tâche");
  // The pointer is held down for 600 ms, which brings up the choice of stages used next.
  await card.click({ delay: 600 });
  await page.getByRole("radio", { name: "En cours", exact: true }).click();
  await expect(page.getByText("Tâche déplacée (En cours) : partira au retour du réseau.")).toBeVisible();

  await context.setOffline(false);
  await expect(page.getByRole("button", { name: /^Acheter les pinceaux/ })).toBeVisible();
  expect((await gerant("GET", `projets/tasks/${id}`)).body.stageName).toBe("En cours");
  // Reads are left out, so three writes remain: the seeded task, the task created offline and the
  // move. A fourth entry would mean that something was sent twice.
  const writes = (await controls.log()).filter(({ method, path }) => method !== "GET" && path.includes("/projets/"));
  expect(writes.map(({ status }) => status)).toEqual([200, 200, 200]); // with the one made above
});

test("a card that may not move is back in its column", async ({ page }) => {
  await addTask("Repeindre la façade");
  await signIn(page, "gerant", "projets/1");
  const card = page.getByRole("button", { name: /^Repeindre la façade/ });
  const left = async () => (await card.boundingBox())?.x;
  await expect(card).toBeVisible();
  const before = await left();
  // The answer is held back until the card's x differs from its first position, so the refusal
  // can't arrive before the move is visible. The route has to stand before the stage is chosen.
  await page.route("**/stage", async (route) => {
    await expect.poll(left).not.toBe(before); // it shows in the new column at once
    await route.fulfill({ status: 422, json: { code: "odoo_user_error", message: "Étape fermée." } });
  });
  await card.click({ delay: 600 });
  await page.getByRole("radio", { name: "En cours", exact: true }).click();
  await expect(page.getByText("Étape fermée.")).toBeVisible();
  await expect.poll(left).toBe(before);
});

test("a task that is still being moved on a slow line is edited without a conflict", async ({ page }) => {
  const { id } = await addTask("Compter les cartons");
  await signIn(page, "gerant", `projets/tache/${id}`);
  // Only a PATCH is slowed, by 4000 ms, which leaves time to open and save the edit form while the
  // move is still under way.
  await controls.fault("/stage$", { delay: 4000 }, { method: "PATCH" });
  await page.getByRole("button", { name: /En cours$/ }).click();
  await expect(page.getByRole("button", { name: "Marquer comme faite" })).toBeDisabled();
  await press(page, "Modifier");
  await expect(page.getByText(/^Une modification attend l'envoi/)).toBeVisible();
  await page.getByRole("textbox", { name: /^Description/ }).fill("Ceux du fond aussi");
  await press(page, "Enregistrer la tâche");
  await expect(page.getByText("Tâche enregistrée.")).toBeVisible();
  // Both values are read from one answer: the description comes from the edit, the stage from the
  // earlier move, and neither may undo the other.
  const { description, stageName } = (await gerant("GET", `projets/tasks/${id}`)).body;
  expect([description, stageName]).toEqual(["Ceux du fond aussi", "En cours"]);
});

test("a task is edited, done and opened again", async ({ page }) => {
  const { id } = await addTask("Compter les cartons", { allocatedHours: 12, deadline: "2030-01-15" });
  await signIn(page, "gerant", `projets/tache/${id}`);
  await press(page, "Modifier");
  // The task starts with 12 hours. Erasing passes through 1 to an empty field, which has to be
  // stored as 0 and not as the value in between.
  await erase(page.getByRole("textbox", { name: /^Heures prévues/ })); // "1" is there in between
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
