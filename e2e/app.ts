import { PASSWORD } from "../local-platform/people";
import { controls, expect, type Locator, type Page } from "./test";

export const SPACE = "pharmacie-du-lac";

/** The button of that name on top: the screens and sheets beneath may have one too. */
export const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last().click();

/** Between two taps in one place. Sooner, the next one would pass for the second half of a double tap, and do nothing. */
export const rest = (page: Page) => page.waitForTimeout(600);

/** The button of that name in the sheet, waiting until it opens: the button that opens it may be called the same. */
export const inSheet = (page: Page, name: string | RegExp) =>
  page.getByRole("dialog").getByRole("button", { name }).click();

/** Scans a code without a camera, with the scanner open. */
export async function typeCode(page: Page, code: string): Promise<void> {
  await press(page, "Saisir le code");
  await page.getByRole("textbox", { name: "Code", exact: true }).fill(code);
  await page.keyboard.press("Enter");
}

/** A field of numbers selects what stands in it, which the browser does a moment late: keys pressed by then would be typed over. */
async function focus(field: Locator): Promise<void> {
  await field.focus();
  await field.evaluate(() => new Promise((isDone) => setTimeout(isDone)));
}

/** Types into a field of numbers as fast as a scanner's keyboard. */
export async function typeInto(field: Locator, text: string): Promise<void> {
  await focus(field);
  await field.pressSequentially(text, { delay: 4 });
}

/** Empties a field of numbers as a finger does, digit by digit. */
export async function erase(field: Locator): Promise<void> {
  await focus(field);
  await field.press("End");
  for (let left = (await field.inputValue()).length; left > 0; left--) await field.press("Backspace");
}

/** How the platform answered each write to such a path, in their order. */
export const sent = async (path: RegExp) =>
  (await controls.log()).filter((entry) => entry.method !== "GET" && path.test(entry.path)).map(({ status }) => status);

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

/** Twice at the same place, a quarter of a second apart: the second tap goes to whatever lies there by then. */
export async function doubleTap(page: Page, name: string | RegExp | Locator): Promise<void> {
  const isName = typeof name === "string" || name instanceof RegExp;
  const button = isName ? page.getByRole("button", { name }).last() : name;
  await expect(button).toBeEnabled();
  await button.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await button.boundingBox())!;
  const finger = [x + width / 2, y + height / 2] as const;
  await page.evaluate(([left, top]) => {
    const tapAgain = (since: number, firstAt: number) => {
      const passed = performance.now() - since;
      if (passed < 250) return requestAnimationFrame(() => tapAgain(since, firstAt));
      const target = document.elementFromPoint(left, top);
      if (!target || passed > 350) return; // on a busy machine: it would be a tap of its own
      const touch = new Touch({ identifier: 1, target, clientX: left, clientY: top, pageX: left, pageY: top });
      const common = { bubbles: true, cancelable: true };
      const start = new TouchEvent("touchstart", { ...common, touches: [touch], changedTouches: [touch] });
      // A finger's touch bears its own time, however late a busy machine hears of it.
      Object.defineProperty(start, "timeStamp", { value: firstAt + 250 });
      target.dispatchEvent(start);
      target.dispatchEvent(new TouchEvent("touchend", { ...common, changedTouches: [touch] }));
      target.dispatchEvent(new MouseEvent("click", common));
    };
    const begin = ({ timeStamp }: Event) => requestAnimationFrame(() => tapAgain(performance.now(), timeStamp));
    addEventListener("click", begin, { capture: true, once: true });
  }, finger);
  await page.touchscreen.tap(...finger);
  await page.waitForTimeout(600);
}

/** Whether the text lies on the phone: in its key-value store, or in its copy of what was read. */
export const isKept = (page: Page, text: string): Promise<boolean> =>
  page.evaluate(async (sought) => {
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((done) => {
        request.onsuccess = () => done(request.result);
      });
    const values = (await answer(indexedDB.open("tembra"))).transaction("kv").objectStore("kv");
    const held = await Promise.all([answer(values.getAllKeys()), answer(values.getAll())]);
    if (held.flat().some((text) => String(text).includes(sought))) return true;

    const copy = await (await navigator.storage.getDirectory()).getDirectoryHandle("tembra-cache", { create: true });
    // The DOM types lack the iterator.
    for await (const entry of (copy as unknown as { values(): AsyncIterable<FileSystemFileHandle> }).values()) {
      const file = await entry.getFile().catch(() => null); // it may just be replaced
      if ((await file?.text().catch(() => ""))?.includes(sought)) return true;
    }
    return false;
  }, text);

/**
 * Until the phone keeps it, a moment after the app has it. The text may be part of the key under which something is read:
 * `untilKept(page, '"contacts","list"')`.
 */
export const untilKept = (page: Page, text: string): Promise<void> =>
  expect.poll(() => isKept(page, text), { timeout: 20_000 }).toBe(true);

/** Until the phone keeps all that work without a network needs: it notes last that this is so. */
export const untilStocked = (page: Page): Promise<void> => untilKept(page, '"preload","state"');

const API = "**/api/**";

/** Starts the app anew, and it finds no platform. Gives what brings the platform back. */
export async function restartWithoutNetwork(page: Page, address = page.url()): Promise<() => Promise<void>> {
  const context = page.context();
  await context.route(API, (route) => route.abort());
  await context.setOffline(false); // the browser has to load the app itself
  await page.goto(address);
  return () => context.unroute(API);
}
