/*
 * Sends notifications to a signed-in page and checks where they lead: to the bell, the inbox, an
 * activity's sheet or a discussion. The setup takes the first activity of the home data as the
 * usual subject, signs in and waits until the page has registered its device, so no test notifies
 * earlier. From there notify plays the incoming news, with isTapped for news that was tapped, and
 * sent reads the request log to show what the page told the platform. The counts build on that
 * first registration.
 */
import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, SPACE, signIn } from "./app";
import { controls, expect, test } from "./test";

/**
 * Filled again before each test and then spread into the notifications, where later keys such as
 * id or isTapped add to it or replace its values.
 */
let anActivity: { kind: string; id: number; body: string };
test.beforeEach(async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const { id } = (await gerant("GET", "accueil")).body.activities.items[0];
  anActivity = { kind: "activity_assigned", id, body: "Rappeler le grossiste" };
  await signIn(page);
  // Exactly one registration is expected, which also requires a request log without entries from
  // an earlier test. Tests that load the page again wait for a count of two.
  await expect.poll(() => sent("POST /push/devices")).toHaveLength(1);
});

/**
 * Turns log entries into lines of method and path and compares only their beginning, so a cursor
 * value or anything else that follows needn't be known.
 */
const sent = async (start: string) =>
  (await controls.log()).map(({ method, path }) => `${method} ${path}`).filter((line) => line.startsWith(start));
/**
 * The given fields come last, so a test could also address another space or person.
 */
const notify = (news: object) => controls.do("notify", { space: SPACE, to: `gerant@${SPACE}`, ...news });

test("news shows on the bell and in the inbox at once; opened, it is read", async ({ page }) => {
  const bell = page.getByRole("button", { name: /^Notifications/ });
  // The unread count is the first number in the bell's label. Without one the result is NaN, which
  // fails the check on the next line instead of giving a meaningless comparison. With 2 unread,
  // the label has to show 3 after the notification.
  const before = Number((await bell.getAttribute("aria-label"))?.match(/\d+/)?.[0]);
  expect(before).toBeGreaterThan(0);
  await notify(anActivity);
  await expect(bell).toHaveAccessibleName(new RegExp(`${before + 1}`));
  await bell.click();
  const row = page.getByRole("button", { name: /Rappeler le grossiste/ });
  await expect(row).toHaveAccessibleName(/Nouveau/);
  await row.click();
  await expect(page).toHaveURL(/\/activite\?/);
  await expect(page.getByRole("button", { name: "Marquer comme fait", exact: true })).toBeVisible();
  // More than one button can carry this name while a sheet is open; the last in the document is
  // the one used to close the sheet.
  await page.getByRole("button", { name: "Fermer" }).last().click();
  await page.getByRole("tab", { name: /^Applications|^Applis/ }).click();
  // The locator is looked up anew here, so this reads the label after the return to the inbox, not
  // the one from before the click.
  await expect(row).not.toHaveAccessibleName(/Nouveau/);
});

test("older news comes by the button, and all of it can be marked read", async ({ page }) => {
  await page.getByRole("button", { name: /^Notifications/ }).click();
  const markAll = page.getByRole("button", { name: "Tout marquer comme lu" });
  await markAll.click();
  // The button goes away once nothing is left to mark, which is how the test knows that the
  // marking took effect.
  await expect(markAll).toBeHidden();
  const more = page.getByRole("button", { name: "Voir plus" });
  await more.scrollIntoViewIfNeeded();
  await more.click();
  await expect(more).toBeHidden();
  // The button vanishing could also mean that nothing was loaded. The logged request with a cursor
  // shows that an older page was really asked for.
  expect(await sent("GET /me/notifications?cursor=")).not.toEqual([]);
});

test("a tapped notification opens its activity, from wherever one is", async ({ page }) => {
  await page.goto(`/erp/${SPACE}/contacts/3`);
  await expect(page.getByRole("button", { name: "Ajouter la note" })).toBeVisible();
  await expect.poll(() => sent("POST /push/devices")).toHaveLength(2); // the page was loaded anew
  await notify({ ...anActivity, isTapped: true });
  await expect(page.getByRole("button", { name: "Marquer comme fait", exact: true })).toBeVisible();
  await expect.poll(() => sent("POST /me/notifications/read")).toHaveLength(1);
  // The kind decides the destination: the same call with a chat message and id 5 leads to
  // discussion 5 instead of to an activity.
  await notify({ kind: "chat_message", id: 5, isTapped: true });
  await expect(page).toHaveURL(`/erp/${SPACE}/discussions/5`);
});

test("a tapped notification asks before it takes a half-filled form away, and then leads on", async ({ page }) => {
  await page.getByRole("button", { name: "Créer", exact: true }).click();
  await page.getByRole("button", { name: /^Nouveau contact/ }).click();
  const name = page.getByRole("textbox", { name: "Nom", exact: true });
  await name.fill("Quincaillerie Bora");
  // The first tap is declined to show that the typed name survives. That uses the notification up,
  // so a second one is sent for the other answer, which drops the form and must still reach the
  // activity.
  await notify({ ...anActivity, isTapped: true });
  await page.getByRole("button", { name: "Continuer la saisie" }).click();
  await expect(name).toHaveValue("Quincaillerie Bora");
  await notify({ ...anActivity, isTapped: true });
  await page.getByRole("button", { name: "Abandonner", exact: true }).click();
  await expect(page.getByRole("button", { name: "Marquer comme fait", exact: true })).toBeVisible();
});

test("a tapped notification asks before it takes a record away with its half-filled sheet", async ({ page }) => {
  await page.goto(`/erp/${SPACE}/contacts/3`);
  await expect.poll(() => sent("POST /push/devices")).toHaveLength(2); // the page was loaded anew
  await page.getByRole("button", { name: "Planifier" }).click();
  const summary = page.getByRole("textbox", { name: /^Résumé/ });
  await summary.fill("Rappeler lundi");
  // The discussion replaces the record beneath the sheet, so the typed summary would be lost with
  // it. That is why the question appears here too, although the sheet isn't a form page of its
  // own.
  await notify({ kind: "chat_message", id: 5, isTapped: true });
  await page.getByRole("button", { name: "Continuer la saisie" }).click();
  await expect(summary).toHaveValue("Rappeler lundi");
  await notify({ kind: "chat_message", id: 5, isTapped: true });
  await page.getByRole("button", { name: "Abandonner", exact: true }).click();
  await expect(page).toHaveURL(`/erp/${SPACE}/discussions/5`);
});

test("a sheet makes way for the screen that a notification opens, and keeps what was typed", async ({ page }) => {
  await notify({ ...anActivity, isTapped: true });
  const feedback = page.getByRole("textbox", { name: /^Compte rendu/ });
  await feedback.fill("Vu avec lui");
  // No question is expected this time: the sheet closes, but its text is kept and comes back with
  // the browser's back step.
  await notify({ kind: "chat_message", id: 5, isTapped: true });
  await expect(page).toHaveURL(`/erp/${SPACE}/discussions/5`);
  await expect(page.getByRole("dialog")).toHaveCount(0);
  await page.goBack();
  await expect(feedback).toHaveValue("Vu avec lui");
});

test("another activity's notification waits until the open one is closed", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  // The first item is skipped because it is already the subject of anActivity. The home data must
  // therefore hold at least two activities, otherwise next.id throws.
  const [, next] = (await gerant("GET", "accueil")).body.activities.items;
  await notify({ ...anActivity, isTapped: true });
  const feedback = page.getByRole("textbox", { name: /^Compte rendu/ });
  await feedback.fill("Vu avec lui");
  await notify({ ...anActivity, id: next.id, isTapped: true });
  // The address names the second activity already while the first sheet stays in front with its
  // text. Only closing that sheet lets the second one rise.
  await expect(page).toHaveURL(new RegExp(`activite=${next.id}`));
  await expect(feedback).toHaveValue("Vu avec lui");
  await page.getByRole("button", { name: "Fermer" }).last().click();
  await expect(page.getByRole("dialog", { name: next.title })).toBeVisible();
  // The feedback typed for the first activity must not turn up in the sheet of the second.
  await expect(feedback).toHaveValue("");
  await page.getByRole("button", { name: "Fermer" }).last().click();
  // After the second close nothing may follow, neither the first activity again nor a repeat of
  // the second.
  await expect(page.getByRole("dialog")).toHaveCount(0);
});

test("a sign-out tells the platform to leave this phone alone", async ({ page }) => {
  await page.getByRole("tab", { name: /^Compte/ }).click();
  await page.getByRole("button", { name: "Se déconnecter" }).click();
  await inSheet(page, "Se déconnecter");
  await expect(page).toHaveURL("/bienvenue");
  // The log is read once, without polling, so the device has to be signed off by the time the
  // welcome page shows.
  expect(await sent("DELETE /push/devices/simulated")).toHaveLength(1);
});
