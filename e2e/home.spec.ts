import { signIn as requestsOf } from "../local-platform/client";
import { doubleTap, rest, SPACE, signIn, untilKept } from "./app";
import { controls, expect, type Page, test } from "./test";

test.beforeEach(async ({ page }) => {
  await signIn(page);
});
const marks = async () =>
  (await controls.log()).filter(({ path }) => path.endsWith("/done")).map(({ status }) => status);
const markDone = (page: Page) => page.getByRole("button", { name: /^Marquer comme fait : / }).first();
const refresh = (page: Page) => page.getByRole("button", { name: "Actualiser" }).last().click();
const slow = (path: string) => controls.fault(path, { delay: 4000 });

const late = (page: Page) => page.getByRole("button", { name: /en retard de \d+ j$/ });

test("a double tap marks one activity done, though the next one takes its place", async ({ page }) => {
  await page.getByRole("tab", { name: /Activités/ }).click();
  const name = await late(page).first().getAttribute("aria-label");
  await doubleTap(page, markDone(page));
  await expect(late(page).first()).not.toHaveAttribute("aria-label", name!);
  await expect.poll(marks).toEqual([204]);
});

test("a double tap reaches nothing of the screen that it opens", async ({ page }) => {
  await doubleTap(page, "Tout voir"); // an activity's mark comes to lie there
  await expect(page).toHaveURL("/activite");
  expect(await marks()).toEqual([]);
  await page.getByRole("tab", { name: "Applications" }).click();
  await doubleTap(page, "Facturation"); // an invoice
  await expect(page).toHaveURL(/\/facturation(\?|$)/);
});

test("an activity marked done without a network stays away while its mark waits", async ({ page, context }) => {
  await page.getByRole("tab", { name: /Activités/ }).click();
  const caption = page.getByText(/^En retard · \d+$/);
  const count = Number((await caption.textContent())?.match(/\d+/)?.[0]);
  const name = await late(page).first().getAttribute("aria-label");
  await context.setOffline(true);
  await markDone(page).click();
  await expect(page.getByText("Enregistré, envoi au retour du réseau")).toBeVisible();

  const reads = async () => (await controls.log()).filter(({ path }) => path.includes("/accueil/activites?")).length;
  const before = await reads();
  await slow("/done$");
  await context.setOffline(false);
  await refresh(page);
  await expect.poll(reads).toBeGreaterThan(before);
  await page.waitForTimeout(1000); // the answer, which has it again, shows
  expect(await marks()).toEqual([undefined]);
  expect(await late(page).first().getAttribute("aria-label")).not.toBe(name);
  expect(await caption.textContent()).toBe(`En retard · ${count - 1}`);
  await expect.poll(marks, { timeout: 10_000 }).toEqual([204]);
});

test("of two marks on a slow network, the second stays away while the first has the list read again", async ({
  page,
}) => {
  await page.getByRole("tab", { name: /Activités/ }).click();
  await expect(late(page).nth(1)).toBeVisible();
  const third = (await late(page).nth(2).getAttribute("aria-label"))!;
  await controls.fault("/done$", { delay: 1500 });
  await controls.fault("/done$", { delay: 6000 });
  await markDone(page).click();
  await rest(page);
  await markDone(page).click();
  await expect.poll(marks).toEqual([204, undefined]);
  await page.waitForTimeout(1500); // the list that was read since has the second one again
  expect(await late(page).first().getAttribute("aria-label")).toBe(third);
  await expect.poll(marks, { timeout: 10_000 }).toEqual([204, 204]);
  await expect(late(page).first()).toHaveAccessibleName(third);
});

test("a notification's activity opens from pages away; once done, its link says so", async ({ page, baseURL }) => {
  const gerant = await requestsOf(baseURL!, "gerant");
  const { items } = (await gerant("GET", "accueil/activites?offset=60&limit=30")).body;
  const address = `/activite?activite=${items.at(-1).id}&space=${SPACE}`;
  await page.goto(address);
  const sheet = page.getByRole("dialog");
  await sheet.getByRole("textbox", { name: "Compte rendu" }).fill("Vu ensemble");
  await sheet.getByRole("button", { name: "Marquer comme fait" }).click();
  await expect(page.getByText("Activité marquée faite")).toBeVisible();
  await expect(page.getByText("Cette activité n'est plus à faire.")).toHaveCount(0);
  expect(new URL(page.url()).search).toBe("");
  await page.goto(address);
  await expect(page.getByText("Cette activité n'est plus à faire.")).toBeVisible();
});

test("the home opens from the phone's copy, and tells its age when the platform fails", async ({ page }) => {
  await expect(page.getByText("Ventes du jour")).toBeVisible();
  await untilKept(page, '"accueil","home"');
  await slow("/context$");
  await page.reload();
  await expect(page.getByText("Ventes du jour")).toBeVisible({ timeout: 3000 });
  await expect(page.getByRole("button", { name: "Facturation", exact: true })).toBeVisible();
  await controls.fault("/accueil$", { status: 422, code: "odoo_error" });
  await refresh(page);
  await expect(page.getByText(/^Chiffres de \d\d:\d\d$/)).toBeVisible({ timeout: 10_000 });
  await expect(page.getByText("Ventes du jour")).toBeVisible();
});

/** The app is opened again so many minutes later, on a slow line. */
async function openLater(page: Page, minutes: number): Promise<void> {
  await untilKept(page, '"accueil","home"');
  await page.addInitScript((by) => {
    const { now } = Date;
    Date.now = () => now() + by;
  }, minutes * 60_000);
  await slow("/accueil$");
  await page.reload();
}

test("figures that are read again after a while tell their time, and move nothing", async ({ page }) => {
  const below = page.getByText("À faire", { exact: true });
  await expect(below).toBeVisible();
  const { y } = (await below.boundingBox())!;
  await openLater(page, 11);
  const age = page.getByText(/^Chiffres d/); // around midnight with their day
  await expect(age).toBeVisible();
  expect((await below.boundingBox())!.y).toBe(y);
  await expect(age).toBeHidden();
  expect((await below.boundingBox())!.y).toBe(y);
});

test("yesterday's sales don't pass for today's", async ({ page }) => {
  const sales = page.getByLabel(/^Ventes du jour, .*\$/);
  await expect(sales).toBeVisible();
  await openLater(page, 24 * 60);
  await expect(page.getByLabel("Ventes du jour, —")).toBeVisible();
  await expect(page.getByText(/^Chiffres du .+ à \d\d:\d\d$/)).toBeVisible();
  await expect(sales).toBeVisible();
});

test("the home agrees with what was done since it was left", async ({ page, baseURL }) => {
  await expect(page.getByRole("button", { name: /^2 notes de frais à valider/ })).toBeVisible();
  await page.getByRole("button", { name: "Contacts", exact: true }).click();
  await expect(page).toHaveURL(/contacts/);
  const gerant = await requestsOf(baseURL!, "gerant");
  expect((await gerant("POST", "depenses/reports/1/approve", {})).status).toBeLessThan(300);
  await page.getByRole("button", { name: "Retour" }).last().click();
  await expect(page.getByRole("button", { name: /^1 note de frais à valider/ })).toBeVisible();
});

test("a dashboard keeps its figures until another period's have come", async ({ page, context }) => {
  await page.getByRole("button", { name: /^À encaisser/ }).click();
  const figure = page.getByLabel(/^Facturé, /);
  await expect(figure).toBeVisible();
  const month = await figure.getAttribute("aria-label");
  await slow("period=12m");
  await page.getByRole("radio", { name: "12 mois" }).click();
  await expect(page.getByLabel("Chargement…").last()).toBeVisible();
  await expect(figure).toHaveAttribute("aria-label", month!);
  await expect(figure).not.toHaveAttribute("aria-label", month!, { timeout: 8000 });

  await context.setOffline(true);
  await page.getByRole("radio", { name: "90 j" }).click();
  await expect(page.getByText("Pas encore consulté")).toBeVisible();
  await page.getByRole("radio", { name: "30 j" }).click();
  await expect(figure).toHaveAttribute("aria-label", month!);
  await expect(page.getByText(/^Calculé le /)).toBeVisible();
});
