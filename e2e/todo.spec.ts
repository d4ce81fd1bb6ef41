import { signIn as requestsAs } from "../local-platform/client";
import { doubleTap, rest, SPACE, sent, signIn } from "./app";
import { controls, expect, type Route, test } from "./test";

test("a to-do added in the list and ticked without a network is done once it returns", async ({
  page,
  context,
  baseURL,
}) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const counts = async () => (await gerant("GET", "todo")).body.counts;
  const { open, done } = await counts();
  await signIn(page, "gerant", "todo?nouveau=1");
  const sheet = page.getByRole("dialog");
  const add = sheet.getByRole("button", { name: "Ajouter le to-do" });
  await add.click();
  await expect(sheet.getByText("Écrivez ce qu'il faut faire.")).toBeVisible();
  await sheet.getByRole("textbox", { name: "Ce qu'il faut faire" }).fill("Fermer le dépôt");
  await add.click();
  await expect(page.getByText("To-do ajouté : Fermer le dépôt")).toBeVisible();

  const tick = page.getByRole("checkbox", { name: "Marquer « Fermer le dépôt » comme fait" });
  await expect(tick).toBeVisible();
  await context.setOffline(true);
  await tick.click();
  await expect(page.getByText("Enregistré : envoi au retour du réseau.")).toBeVisible();
  await expect(tick).toBeHidden();
  await expect(page.getByRole("radio", { name: /^À faire/ })).toContainText(String(open));
  expect(await counts()).toEqual({ open: open + 1, done });
  await context.setOffline(false);
  await expect.poll(counts).toEqual({ open, done: done + 1 });
});

test("a long list is read once, and reaches its end", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  for (let n = 1; n <= 45; n++) await gerant("POST", "todo", { name: `Carton ${n}`, deadline: "2099-12-31" });
  await signIn(page, "gerant", "todo");
  await expect(page.getByRole("checkbox").first()).toBeVisible();
  await page.mouse.move(200, 500);
  const last = page.getByText("Carton 45", { exact: true });
  for (let turn = 0; turn < 12 && !(await last.isVisible()); turn++) {
    await page.mouse.wheel(0, 900);
    await page.waitForTimeout(200);
  }
  await expect(last).toBeVisible();
  const reads = (await controls.log()).filter(({ method, path }) => method === "GET" && /\/todo\?/.test(path));
  expect(reads.map(({ path }) => path)).toEqual([`/erp/${SPACE}/todo?filter=open&limit=100`]);
});

test("what the space refuses is ticked no longer; a double tap ticks one", async ({ page }) => {
  await signIn(page, "gerant", "todo");
  const ticks = async () =>
    (await controls.log()).filter(({ method }) => method === "PATCH").map(({ status }) => status);
  const box = page.getByRole("checkbox");
  await expect(box.first()).toBeVisible();
  const open = await box.count();
  const refusal = { status: 422, code: "odoo_user_error", message: "Liste fermée." };
  await controls.fault("/todo/", refusal, { method: "PATCH" });
  await box.first().click();
  await expect(page.getByText("Liste fermée.")).toBeVisible();
  await expect(box).toHaveCount(open);

  await doubleTap(page, box.first());
  await expect.poll(ticks).toEqual([422, 200]);
  await expect(box).toHaveCount(open - 1);
});

test("a list that is read while a tick is on its way doesn't bring its to-do back", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  for (const name of ["Peser", "Ranger"]) await gerant("POST", "todo", { name, deadline: "2020-01-01" });
  const { open } = (await gerant("GET", "todo")).body.counts;
  await signIn(page, "gerant", "todo");
  const ticks: Route[] = []; // on their way
  await page.route(/\/todo\/\d+$/, (route) => void ticks.push(route));
  const tick = (name: string) => page.getByRole("checkbox", { name: `Marquer « ${name} » comme fait` });
  for (const name of ["Peser", "Ranger"]) {
    await tick(name).click();
    await expect(tick(name)).toBeHidden();
    await rest(page);
  }
  const read = page.waitForResponse(/\/todo\?/);
  await ticks[0]!.continue();
  await (await read).finished();
  await page.waitForTimeout(500);
  expect(await tick("Ranger").count()).toBe(0);
  await expect(page.getByRole("radio", { name: /^À faire/ })).toContainText(String(open - 2));
  await ticks[1]!.continue();
  await expect.poll(() => sent(/\/todo\//)).toEqual([200, 200]);
  await expect(tick("Ranger")).toBeHidden();
});

test("a tick made without a network on the to-do's own screen shows there, and once", async ({
  page,
  context,
  baseURL,
}) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  await gerant("POST", "todo", { name: "Compter les cartons", deadline: "2020-01-01" });
  await signIn(page, "gerant", "todo");
  const row = page.getByRole("button", { name: /^Compter les cartons/ });
  await expect(row).toBeVisible();
  await context.setOffline(true);
  await row.click();
  await page.getByRole("button", { name: "Marquer comme fait" }).click();
  await expect(page.getByRole("button", { name: "Remettre à faire" })).toBeVisible();
  await expect(page.getByText("Fait", { exact: true })).toBeVisible();
  await context.setOffline(false);
  await expect
    .poll(async () => (await controls.log()).filter(({ method }) => method === "PATCH").map(({ status }) => status))
    .toEqual([200]);
  await expect(page.getByText("Fait", { exact: true })).toBeVisible();
});

test("a tick whose send is cancelled without a network is taken back, and no other", async ({
  page,
  context,
  baseURL,
}) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  for (const name of ["Peser", "Ranger"]) await gerant("POST", "todo", { name, deadline: "2020-01-01" });
  await signIn(page, "gerant", "todo");
  const tick = (name: string) => page.getByRole("checkbox", { name: `Marquer « ${name} » comme fait` });
  const tab = (name: RegExp) => page.getByRole("tab", { name }).last().click();
  await expect(tick("Ranger")).toBeVisible();
  await context.setOffline(true);
  for (const name of ["Peser", "Ranger"]) {
    await tick(name).click();
    await expect(tick(name)).toBeHidden();
    await rest(page);
  }
  await tab(/^Activités/);
  await page.getByRole("button", { name: /^Envois en attente/ }).click();
  await page.getByRole("button", { name: "Annuler cet envoi" }).first().click();
  await page.getByRole("button", { name: "Annuler l'envoi" }).click();
  await tab(/^Applications/);
  await expect(tick("Peser")).toBeVisible();
  await expect(tick("Ranger")).toBeHidden();
});
