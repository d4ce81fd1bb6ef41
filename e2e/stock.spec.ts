import { expect, type Page, test } from "@playwright/test";
import { controlsOf } from "../local-platform/client";
import { signIn } from "./app";

let controls: ReturnType<typeof controlsOf>;
test.beforeEach(async ({ baseURL }) => {
  controls = controlsOf(baseURL!);
  await controls.reset();
});
const sent = async (method: string, path: RegExp) =>
  (await controls.log()).filter((entry) => entry.method === method && path.test(entry.path));
const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last().click();

async function scan(page: Page, code: string) {
  await press(page, /^Scanner/);
  await press(page, "Saisir le code");
  await page.getByRole("textbox").last().fill(code);
  await page.keyboard.press("Enter");
}

test("a count made without a network shows at once, is sent once, and becomes the stock", async ({ page, context }) => {
  await signIn(page, "gerant", "stock/inventaire");
  const row = page.getByRole("button", { name: /Amoxicilline 250 mg n° 103/ }).last();
  await expect(row).toBeVisible();
  await context.setOffline(true);
  await scan(page, "art-0103");
  await page.getByRole("textbox", { name: "Quantité comptée" }).fill("78");
  await press(page, "Enregistrer le comptage");
  await expect(row).toHaveAccessibleName(/En attente d'envoi, 78/);
  await expect(page.getByRole("button", { name: /^Appliquer/ }).last()).toBeDisabled();

  await context.setOffline(false);
  await expect(row).toHaveAccessibleName(/Écart -2, 78/);
  expect((await sent("POST", /counts$/)).map(({ status }) => status)).toEqual([200]);
  await press(page, "Appliquer 13 comptages");
  await press(page, "Appliquer");
  await press(page, "Garder les quantités comptées");
  await expect(page.getByText("13 comptages appliqués.")).toBeVisible();
  await expect(row).toHaveAccessibleName(/—, connu 78/);
});

test("what is missing is ordered once, although the answer is lost", async ({ page }) => {
  await signIn(page, "gerant", "stock/reappro");
  await controls.fault("/replenish$", "lost", { method: "POST" });
  await press(page, /^Commander \d+ règles/);
  await press(page, "Commander");
  await expect(page.getByText("Rien à commander")).toBeVisible({ timeout: 15_000 });
  const answers = (await sent("POST", /replenish$/)).map(({ status }) => status);
  expect(answers.filter((status) => status === 200)).toHaveLength(1);
});

test("a product that was seen opens from its code without a network, and back leads to the home", async ({
  page,
  context,
}) => {
  await signIn(page, "gerant", "stock/articles/1");
  await expect(page.getByText("Par emplacement")).toBeVisible();
  await page.waitForTimeout(1500); // what was read reaches the phone's store once a second
  await page.goto(page.url().replace(/\/articles.*/, ""));
  await expect(page.getByText("Actions rapides")).toBeVisible();
  await context.setOffline(true);
  await scan(page, "6001000000000");
  await expect(page).toHaveURL(/articles\/1$/);
  await expect(page.getByText("Par emplacement")).toBeVisible();
  await press(page, /^Retour$/);
  await expect(page).toHaveURL(/\/stock$/);
});
