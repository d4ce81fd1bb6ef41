/*
 * Covers who gets into the app and what remains when they leave: password sign-in, ended sessions,
 * deleted files and the phone's lock. The locators welcome and home stand for the two outcomes,
 * signed out and let in. The lock tests share lock and unlock, which set values in the browser's
 * storage; lock takes effect only at the next start, so a reload or a new address has to follow
 * it.
 */
import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, restartWithoutNetwork, SPACE, signIn, skipPresentation } from "./app";
import { controls, expect, type Page, test } from "./test";

const welcome = (page: Page) => page.getByRole("button", { name: "Je travaille dans un espace" });
const home = (page: Page) => page.getByRole("tab", { name: /Applis|Applications/ });

test("an employee mistypes the password, signs in, and opens the app again without a network", async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 560 }); // the failure lies below the fold
  await page.goto("/connexion-espace");
  const password = page.getByRole("textbox", { name: "Mot de passe" });
  // The name is typed with spaces around it, capitals and the domain, and must still find the
  // space.
  await page.getByRole("textbox", { name: "Nom de l'espace" }).fill(" Pharmacie-Du-Lac.tembra.cd ");
  await page.getByRole("textbox", { name: "Identifiant" }).fill("gerant");
  await password.fill("faux");
  await password.press("Enter");
  await expect(page.getByRole("alert")).toContainText("Identifiant ou mot de passe incorrect.");
  // A ratio of 1 asks for the whole message to be on the small screen, not just its edge.
  await expect(page.getByRole("alert")).toBeInViewport({ ratio: 1 });
  await expect(password).toBeFocused();
  await expect(password).toHaveValue("");
  // The text is typed without touching the field first. This works only because the failed attempt
  // emptied the password and left the focus there.
  await page.keyboard.type("demo-tembra");
  await page.keyboard.press("Enter");
  await skipPresentation(page);

  await restartWithoutNetwork(page);
  await expect(home(page)).toBeVisible();
});

test("a session that the platform has ended leads back to the start", async ({ page }) => {
  await signIn(page);
  // The session ends on the platform's side, so the page learns of it only with the reload. The
  // second reload shows that the phone has really forgotten the session.
  await controls.do("end-session", { person: `gerant@${SPACE}` });
  await page.reload();
  await expect(welcome(page)).toBeVisible();
  await page.reload();
  await expect(welcome(page)).toBeVisible();
});

test("the files that somebody looked at leave the phone with them", async ({ page }) => {
  // Looks in the browser's private file storage. Asking for a folder without the option to create
  // it is rejected when the folder doesn't exist, and that rejection is turned into false.
  const hasDownloads = () =>
    page.evaluate(async () => {
      const folder = (await navigator.storage.getDirectory()).getDirectoryHandle("downloads");
      return folder.then(
        () => true,
        () => false,
      );
    });
  await signIn(page, "gerant", "caisse/1/commande/118");
  await page.getByRole("button", { name: "Partager le PDF" }).click();
  await expect.poll(hasDownloads).toBe(true);
  await page.goto("/compte");
  await page.getByRole("button", { name: "Se déconnecter" }).click();
  await inSheet(page, "Se déconnecter");
  await expect(welcome(page)).toBeVisible();
  await expect.poll(hasDownloads).toBe(false);
});

/** The next start is locked, and the phone lets nobody in. */
const lock = (page: Page) =>
  page.evaluate(() => {
    localStorage.setItem("tembra.lock", "1");
    localStorage.setItem("tembra.trial.phoneLock", "cancel");
  });
async function unlock(page: Page): Promise<void> {
  // Changes the phone's answer from refusal to success, then asks again through the button; no new
  // start is needed.
  await page.evaluate(() => localStorage.setItem("tembra.trial.phoneLock", "success"));
  await page.getByRole("button", { name: "Déverrouiller" }).click();
}

test("a locked app shows nothing before the phone has let its owner in", async ({ page }) => {
  await signIn(page);
  await lock(page);
  await page.reload();
  await expect(page.getByText("Tembra est verrouillé")).toBeVisible();
  await expect(home(page)).toBeHidden();
  await unlock(page);
  await expect(home(page)).toBeVisible();
});

test("beneath the lock no sheet rises, and nothing counts as read", async ({ page, baseURL }) => {
  const sent = async (line: RegExp) =>
    (await controls.log()).filter(({ method, path }) => line.test(`${method} ${path}`)).length;
  const gerant = await requestsAs(baseURL!, "gerant");
  const { id } = (await gerant("GET", "accueil")).body.activities.items[0];
  const done = page.getByRole("button", { name: "Marquer comme fait", exact: true });
  await signIn(page);
  await lock(page);

  await page.goto(`/activite?space=${SPACE}&activite=${id}`); // whose sheet opens by itself
  // The activity has been read by now, so a missing sheet can't be explained by data that is still
  // on its way. The second of waiting that follows gives a wrongly opened sheet time to show.
  await expect.poll(() => sent(/^GET .*accueil\/activites/)).toBeGreaterThan(0);
  await page.waitForTimeout(1000);
  await expect(page.getByText("Tembra est verrouillé")).toBeVisible();
  await expect(done).toBeHidden();
  await unlock(page);
  await expect(done).toBeVisible();
  // One registration comes from the sign-in, the other from the start that was just unlocked. The
  // next start is locked again and must leave the count at 2 until it is opened.
  await expect.poll(() => sent(/^POST \/push\/devices/)).toBe(2); // once a start

  await lock(page);
  await page.goto(`/erp/${SPACE}/discussions/5`);
  await expect.poll(() => sent(/^GET .*\/channels\/5\/messages/)).toBe(1);
  await controls.do("notify", { space: SPACE, to: `gerant@${SPACE}`, kind: "activity_assigned", id, isTapped: true });
  await page.waitForTimeout(1000);
  await expect(done).toBeHidden();
  // The discussion's messages were loaded and a notification was tapped beneath the lock, yet
  // neither may be reported as seen or read.
  expect(await sent(/^POST .*(seen|read)$/)).toBe(0);
  expect(await sent(/^POST \/push\/devices/)).toBe(2); // it may ask for the permission, over the lock's own question
  await unlock(page);
  await expect(done).toBeVisible();
  // The tapped notification was only held back: after unlocking, its sheet opens and it is
  // reported as read once.
  await expect.poll(() => sent(/^POST \/me\/notifications\/read$/)).toBe(1);
});
