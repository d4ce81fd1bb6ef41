import { signIn as requestsOf } from "../local-platform/client";
import { inSheet, rest, signIn } from "./app";
import { controls, expect, type Page, test } from "./test";

test.beforeEach(async ({ page }) => {
  await signIn(page);
  await page.getByRole("tab", { name: /Chats/ }).click();
});
const posted = async () =>
  (await controls.log()).filter(({ method, path }) => method === "POST" && path.endsWith("/messages")).length;
const tab = (page: Page) => page.getByRole("tab", { name: /^Chats/ });
async function write(page: Page, text: string) {
  await page.getByRole("textbox", { name: "Message" }).fill(text);
  await page.getByRole("button", { name: "Envoyer" }).click();
}

test("a conversation is read, answered, and counts no longer", async ({ page, baseURL }) => {
  await expect(tab(page)).toHaveAccessibleName(/4/);
  await page.getByRole("button", { name: /^Fiston Mwamba, 2 non lus, / }).click();
  await expect(page.getByText("C'est fait.").last()).toBeVisible();
  await write(page, "Je te l'apporte.");
  await expect(page.getByRole("group", { name: /^Vous, Je te l'apporte\., \d\d:\d\d$/ })).toBeVisible();

  const caissier = await requestsOf(baseURL!, "caissier");
  const [{ id }] = (await caissier("GET", "discussions/channels")).body.filter(
    ({ lastMessage }: { lastMessage?: { preview: string } }) => lastMessage?.preview === "Je te l'apporte.",
  );
  await caissier("POST", `discussions/channels/${id}/messages`, { body: "Merci !" });
  await expect(page.getByRole("group", { name: /^Fiston Mwamba, Merci\s!/ })).toBeInViewport({ timeout: 20_000 });
  await page.getByRole("button", { name: "Retour" }).click();
  await expect(page.getByRole("button", { name: /^Fiston Mwamba, Merci !/ })).toBeVisible();
  await expect(tab(page)).toHaveAccessibleName(/2/);
});

test("a message written without a network shows at once, outlives the screen, and leaves once", async ({
  page,
  context,
}) => {
  await page.getByRole("button", { name: /^Général/ }).click();
  await expect(page.getByText("La nouvelle vitrine")).toBeVisible();
  await context.setOffline(true);
  await expect(page.getByText(/^Hors ligne/).last()).toBeVisible();
  await write(page, "Livraison rangée");
  const own = page.getByRole("group", { name: /^Vous, Livraison rangée, / });
  await expect(own).toHaveAccessibleName(/En attente d'envoi$/);
  await page.getByRole("button", { name: "Retour" }).click();
  await rest(page);
  await page.getByRole("button", { name: /^Général/ }).click();
  await expect(own).toBeInViewport();
  expect(await posted()).toBe(0);

  await controls.fault("/messages$", { delay: 2000 }, { method: "GET" }); // the thread comes late
  await context.setOffline(false);
  await expect.poll(posted, { timeout: 10_000 }).toBe(1);
  for (let i = 0; i < 10; i++) {
    await expect(own).toHaveCount(1, { timeout: 1 });
    await page.waitForTimeout(250);
  }
  await expect(own).toHaveAccessibleName(/\d\d:\d\d$/);
});

test("a message into a thread that was never read shows too", async ({ page, context }) => {
  await expect(page.getByRole("button", { name: /^Livraisons/ })).toBeVisible();
  await context.setOffline(true);
  await page.getByRole("button", { name: /^Livraisons/ }).click();
  await expect(page.getByText("Pas encore consulté")).toBeVisible();
  await write(page, "J'arrive à 15 h");
  const own = page.getByRole("group", { name: /^Vous, J'arrive à 15 h, / });
  await expect(own).toHaveAccessibleName(/En attente d'envoi$/);
  await context.setOffline(false);
  await expect(own).toHaveAccessibleName(/\d\d:\d\d$/);
  await expect(own).toBeInViewport();
  await expect(own).toHaveCount(1);
  expect(await posted()).toBe(1);
});

test("a message that the thread has before its answer comes shows once", async ({ page }) => {
  await page.getByRole("button", { name: /^Général/ }).click();
  await expect(page.getByText("La nouvelle vitrine")).toBeVisible();
  let answer = () => {};
  const isRead = new Promise<void>((done) => {
    answer = done;
  });
  await page.route(/\/messages$/, async (route) => {
    if (route.request().method() !== "POST") return route.continue();
    const response = await route.fetch();
    await isRead;
    return route.fulfill({ response });
  });
  await write(page, "Livraison rangée");
  const own = page.getByRole("group", { name: /^Vous, Livraison rangée, / });
  await expect(own).toHaveAccessibleName(/Envoi…$/);
  await expect(own.first()).toHaveAccessibleName(/\d\d:\d\d$/, { timeout: 20_000 }); // the thread is read every 15 seconds
  await expect(own).toHaveCount(1);
  answer();
  await page.waitForTimeout(1000);
  await expect(own).toHaveCount(1);
});

test("a message on its way shows in its thread opened anew, once, also when its answer is lost", async ({ page }) => {
  const open = async () => {
    await page.getByRole("button", { name: /^Général/ }).click();
    await expect(page.getByText("La nouvelle vitrine")).toBeVisible();
  };
  await open();
  let lose = () => {};
  const isLost = new Promise<void>((done) => {
    lose = done;
  });
  await page.route(
    /\/messages$/,
    async (route) => {
      await isLost;
      await route.fetch();
      return route.abort();
    },
    { times: 1 },
  );
  await write(page, "Livraison rangée");
  await page.getByRole("button", { name: "Retour" }).click();
  await rest(page);
  await open();
  const own = page.getByRole("group", { name: /^Vous, Livraison rangée, / });
  await expect(own).toHaveAccessibleName(/Envoi…$/);
  lose();
  for (let i = 0; i < 10; i++) {
    await expect(own).toHaveCount(1, { timeout: 1 });
    await page.waitForTimeout(250);
  }
  await expect(own).toHaveAccessibleName(/\d\d:\d\d$/);
});

test("a refused message comes back into the composer", async ({ page }) => {
  await page.getByRole("button", { name: /^Général/ }).click();
  await controls.fault(
    "/messages$",
    { status: 422, code: "odoo_user_error", message: "Canal fermé." },
    { method: "POST" },
  );
  await write(page, "Bonsoir");
  await expect(page.getByText("Canal fermé.")).toBeVisible();
  await expect(page.getByRole("textbox", { name: "Message" })).toHaveValue("Bonsoir");
  await page.getByRole("button", { name: "Envoyer" }).click();
  await expect(page.getByText("Canal fermé.")).toBeHidden({ timeout: 4000 }); // by itself it would stay for 8 seconds
  await expect(page.getByRole("group", { name: /^Vous, Bonsoir, / })).toHaveCount(1);
});

test("older messages come above what is being read, and don't move it", async ({ page }) => {
  await page.getByRole("button", { name: /^Général/ }).click();
  await expect(page.getByText("La nouvelle vitrine")).toBeVisible();
  await controls.fault("before=", { delay: 4000 });
  await page.mouse.move(200, 400);
  const spinner = page.getByRole("progressbar");
  while (!(await spinner.isVisible())) await page.mouse.wheel(0, -600);
  await page.mouse.wheel(0, -3000);
  await page.waitForTimeout(1000);
  const tops = () =>
    page
      .getByRole("group", { name: /, \d\d:\d\d$/ })
      .evaluateAll((all) => all.map((one) => [one.ariaLabel, one.getBoundingClientRect().y] as const));
  const [name, top] = (await tops()).filter(([, y]) => y > 100).sort(([, a], [, b]) => a - b)[0]!;
  const older = async () => (await controls.log()).filter(({ path }) => path.includes("before="));
  await expect.poll(async () => (await older()).map(({ status }) => status)).toEqual([200]);
  await page.waitForTimeout(1500);
  const after = (await tops()).find(([other]) => other === name)!;
  expect(Math.abs(after[1] - top)).toBeLessThan(20);
  expect(await older()).toHaveLength(1);
});

test("a colleague picked again after a lost answer is written to, in one conversation", async ({ page, baseURL }) => {
  const pick = async () => {
    await page.getByRole("button", { name: "Nouveau message" }).last().click();
    await expect(page.getByRole("searchbox", { name: "Rechercher une personne" })).toBeVisible();
    await inSheet(page, "Honorine Tshibangu");
  };
  await controls.fault("/chats$", "lost", { method: "POST" });
  await pick();
  await expect(page.getByRole("status").or(page.getByRole("alert")).last()).toBeVisible();
  await pick();
  await expect(page).toHaveURL(/\/discussions\/\d+$/);
  const gerant = await requestsOf(baseURL!, "gerant");
  const { body } = await gerant("GET", "discussions/channels");
  expect(body.filter(({ name }: { name: string }) => name === "Honorine Tshibangu")).toHaveLength(1);
});
