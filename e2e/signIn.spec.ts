import { expect, type Page, test } from "@playwright/test";
import { controlsOf } from "../local-platform/client";
import { SPACE, signIn, skipPresentation } from "./app";

test.beforeEach(({ baseURL }) => controlsOf(baseURL!).reset());

const welcome = (page: Page) => page.getByRole("button", { name: "Je travaille dans un espace" });
const home = (page: Page) => page.getByRole("tab", { name: /Applis|Applications/ });

test("an employee mistypes the password, signs in, and opens the app again without a network", async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 560 }); // the failure lies below the fold
  await page.goto("/connexion-espace");
  const password = page.getByRole("textbox", { name: "Mot de passe" });
  await page.getByRole("textbox", { name: "Nom de l'espace" }).fill(" Pharmacie-Du-Lac.tembra.cd ");
  await page.getByRole("textbox", { name: "Identifiant" }).fill("gerant");
  await password.fill("faux");
  await password.press("Enter");
  await expect(page.getByRole("alert")).toContainText("Identifiant ou mot de passe incorrect.");
  await expect(page.getByRole("alert")).toBeInViewport({ ratio: 1 });
  await expect(password).toBeFocused();
  await expect(password).toHaveValue("");
  await page.keyboard.type("demo-tembra");
  await page.keyboard.press("Enter");
  await skipPresentation(page);

  await page.route("**/api/**", (request) => request.abort());
  await page.reload();
  await expect(home(page)).toBeVisible();
});

test("a session that the platform has ended leads back to the start", async ({ page, baseURL }) => {
  await signIn(page);
  await controlsOf(baseURL!).do("end-session", { person: `gerant@${SPACE}` });
  await page.reload();
  await expect(welcome(page)).toBeVisible();
  await page.reload();
  await expect(welcome(page)).toBeVisible();
});

test("a locked app shows nothing before the phone has let its owner in", async ({ page }) => {
  await signIn(page);
  await page.evaluate(() => {
    localStorage.setItem("tembra.lock", "1");
    localStorage.setItem("tembra.trial.phoneLock", "cancel");
  });
  await page.reload();
  await expect(page.getByText("Tembra est verrouillé")).toBeVisible();
  await expect(home(page)).toBeHidden();
  await page.evaluate(() => localStorage.setItem("tembra.trial.phoneLock", "success"));
  await page.getByRole("button", { name: "Déverrouiller" }).click();
  await expect(home(page)).toBeVisible();
});
