import { PASSWORD } from "../local-platform/people";
import { expect, type Page } from "./test";

export const SPACE = "pharmacie-du-lac";

/** Whoever signs in on this phone for the first time may be shown what the app does. */
export async function skipPresentation(page: Page): Promise<void> {
  await page.waitForURL(/\/(accueil|presentation|admin\/tableau)$/);
  if (page.url().endsWith("/presentation")) await page.getByRole("button", { name: "Passer", exact: true }).click();
  await expect(page.getByRole("tab").first()).toBeVisible();
}

/** Signs an employee in, as they do it themselves, and opens an address of the space. */
export async function signIn(page: Page, login = "gerant", path = ""): Promise<void> {
  await page.goto("/bienvenue");
  await signInHere(page, login);
  if (path) await page.goto(`/erp/${SPACE}/${path}`);
}

/** The same from the welcome screen that is open: what the app still waits for goes on. */
export async function signInHere(page: Page, login: string): Promise<void> {
  await page.getByRole("button", { name: "Je travaille dans un espace" }).click();
  await page.getByRole("textbox", { name: "Nom de l'espace" }).fill(SPACE);
  await page.getByRole("textbox", { name: "Identifiant" }).fill(login);
  await page.getByRole("textbox", { name: "Mot de passe" }).fill(PASSWORD);
  await page.getByRole("button", { name: "Se connecter", exact: true }).click();
  await skipPresentation(page);
}

/** Signs an account in, at the sign-in provider's own page. */
export async function signInAccount(page: Page, who = "proprietaire"): Promise<void> {
  await page.goto("/bienvenue");
  const provider = page.waitForEvent("popup");
  await page.getByRole("button", { name: /compte Mirovia/ }).click();
  await (await provider).getByRole("link", { name: new RegExp(who) }).click();
  await skipPresentation(page);
}

/** Twice at the same place, a quarter of a second apart: the second tap goes to whatever button lies there by then. */
export async function doubleTap(page: Page, name: string | RegExp): Promise<void> {
  const button = page.getByRole("button", { name }).last();
  await expect(button).toBeEnabled();
  const { x, y, width, height } = (await button.boundingBox())!;
  const finger = [x + width / 2, y + height / 2] as const;
  await page.evaluate(([left, top]) => {
    const tapAgain = (since: number) => {
      const passed = performance.now() - since;
      if (passed < 250) requestAnimationFrame(() => tapAgain(since));
      // Later, on a busy machine, it would be a tap of its own.
      else if (passed < 350) document.elementFromPoint(left, top)?.closest<HTMLElement>("[role=button]")?.click();
    };
    const begin = () => requestAnimationFrame(() => tapAgain(performance.now()));
    addEventListener("click", begin, { capture: true, once: true });
  }, finger);
  await page.touchscreen.tap(...finger);
  await page.waitForTimeout(600);
}
