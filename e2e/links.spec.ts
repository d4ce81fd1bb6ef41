import { SPACE, signIn, skipPresentation } from "./app";
import { controls, expect, type Page, test } from "./test";

const home = (page: Page) => page.getByRole("tab", { name: /Applis|Applications/ });

async function openProvider(page: Page): Promise<Page> {
  const opened = page.waitForEvent("popup");
  await page.getByRole("button", { name: /compte Mirovia/ }).click();
  return opened;
}

test("an owner signs in with an account", async ({ page }) => {
  await page.goto("/");
  const provider = await openProvider(page);
  await provider.getByRole("link", { name: /proprietaire/ }).click();
  await skipPresentation(page);
});

test("an answer that comes after the browser was closed signs in, and counts once", async ({ page }) => {
  await page.clock.install();
  await page.goto("/");
  const provider = await openProvider(page);
  const answer = provider.waitForRequest(/retour\/connexion/);
  await provider.route(/retour\/connexion/, (request) => request.abort());
  await provider.getByRole("link", { name: /proprietaire/ }).click();
  const { search } = new URL((await answer).url());
  await provider.close();
  await expect(async () => {
    await page.clock.runFor(1000);
    await expect(page.getByText("Connexion annulée.")).toBeVisible({ timeout: 50 });
  }).toPass();

  await page.goto(`/auth${search}`);
  await skipPresentation(page);
  await page.goto(`/auth${search}`);
  await expect(home(page)).toBeVisible();
  const log = await controls.log();
  expect(log.filter(({ path }) => path.startsWith("/oidc/token"))).toHaveLength(1);
});

test("a link into a space has the tabs beneath it, and one that leads nowhere says so", async ({ page }) => {
  await signIn(page, "gerant", "contacts/12");
  await page.getByRole("button", { name: "Retour" }).click();
  await expect(home(page)).toBeVisible();
  await page.goto(`/erp/${SPACE}/nulle-part`);
  await expect(page.getByText("Lien introuvable")).toBeVisible();
  await page.getByRole("button", { name: "Revenir à l'accueil" }).click();
  await expect(home(page)).toBeVisible();
});
