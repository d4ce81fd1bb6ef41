import { press, SPACE, signIn } from "./app";
import { controls, expect, test } from "./test";

const sent = async (method: string) =>
  (await controls.log()).filter((entry) => entry.method === method && /\/contacts/.test(entry.path));

test("a contact made without a network waits, and reaches the space once", async ({ page, context }) => {
  await signIn(page, "gerant", "contacts");
  await expect(page.getByText("Amani Bahati").last()).toBeVisible();
  await page.getByRole("button", { name: "Nouveau contact" }).click();
  await page.getByRole("textbox", { name: "Nom" }).fill("Ets Zawadi");
  await context.setOffline(true);
  const save = page.getByRole("button", { name: "Enregistrer le contact" });
  await save.dblclick();
  await expect(page.getByText("Enregistré : partira au retour du réseau.")).toBeVisible();
  expect(await sent("POST")).toEqual([]);

  await context.setOffline(false);
  await expect.poll(async () => (await sent("POST")).map(({ status }) => status)).toEqual([200]);
  await page.getByRole("searchbox").last().fill("Zawadi");
  await expect(page.getByRole("button", { name: /Ets Zawadi/ }).last()).toBeVisible();
});

test("a save whose answer is lost is made once", async ({ page }) => {
  await signIn(page, "gerant", "contacts/nouveau");
  await controls.fault("/contacts$", "lost", { method: "POST" });
  await page.getByRole("textbox", { name: "Nom" }).fill("Ets Perdu");
  await page.getByRole("button", { name: "Enregistrer le contact" }).click();
  await expect.poll(async () => (await sent("POST")).map(({ status }) => status)).toEqual([200, 409]);
});

test("a new contact on its way can't be changed, and so isn't made twice", async ({ page }) => {
  await signIn(page, "gerant", "contacts/nouveau");
  const name = page.getByRole("textbox", { name: "Nom" });
  await name.fill("Furaha Safi");
  await controls.fault("/contacts$", { delay: 2000 }, { method: "POST" });
  await press(page, "Enregistrer le contact");
  const { x, y } = (await name.boundingBox())!;
  await page.touchscreen.tap(x + 20, y + 20);
  await page.keyboard.type("na");
  await expect(page.getByText("Furaha Safi ajouté aux contacts.")).toBeVisible();
  await expect(page.getByRole("heading", { name: "Furaha Safi" })).toBeVisible();
  await expect(page.getByText("Abandonner les modifications ?")).toBeHidden();
});

test("a form is closed to whoever may not save it", async ({ page }) => {
  await page.route("**/contacts/rights", async (route) => {
    const answer = await route.fetch();
    await route.fulfill({ response: answer, json: { ...(await answer.json()), create: false } });
  });
  await signIn(page, "gerant", "contacts/nouveau");
  await expect(page.getByText("Vos droits dans l'espace ne permettent pas cette action.")).toBeVisible();
  await expect(page.getByRole("textbox", { name: "Nom" })).toBeHidden();
});

test("a contact that somebody else changed is shown before it is saved again", async ({ page, context }) => {
  await signIn(page, "gerant", "contacts/12/modifier");
  const city = page.getByRole("textbox", { name: "Ville" });
  await city.fill("Uvira");
  await controls.do("edit", { space: SPACE, path: "contacts", id: 12, changes: { city: "Boma" } });
  const save = page.getByRole("button", { name: "Enregistrer", exact: true });
  await save.click();
  const reload = page.getByRole("button", { name: "Recharger" });
  await expect(reload).toBeVisible();
  await context.setOffline(true);
  await reload.click();
  await expect(page.getByText("L'opération n'a pas abouti.")).toBeVisible();
  await expect(city).toHaveValue("Uvira");
  await context.setOffline(false);
  await reload.click();
  await expect(city).toHaveValue("Boma");
  await city.fill("Uvira");
  await save.click();
  await expect(page.getByText(/enregistré\.$/)).toBeVisible();
  expect((await sent("PATCH")).map(({ status }) => status)).toEqual([409, 200]);
});

test("the ERP's refusal shows in its own words, and nothing typed is lost", async ({ page }) => {
  await signIn(page, "gerant", "contacts/12/modifier");
  await controls.fault(
    "/contacts/12$",
    { status: 422, code: "odoo_user_error", message: "Le NIF est déjà pris." },
    { method: "PATCH" },
  );
  await page.getByRole("textbox", { name: "Ville" }).fill("Uvira");
  await page.getByRole("button", { name: "Enregistrer", exact: true }).click();
  await expect(page.getByText("Le NIF est déjà pris.")).toBeVisible();
  await page.getByRole("button", { name: "Retour" }).last().click();
  await expect(page.getByText("Abandonner les modifications ?")).toBeVisible();
  await page.getByRole("button", { name: "Continuer la saisie" }).click();
  await expect(page.getByRole("textbox", { name: "Ville" })).toHaveValue("Uvira");
});
