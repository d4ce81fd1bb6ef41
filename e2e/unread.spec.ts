import { press, rest, restartWithoutNetwork, signIn } from "./app";
import { controls, expect, type Page, test } from "./test";

type Kind = { path: string; post: string; open: RegExp; fill(page: Page, name: string): Promise<void>; save: string };

const named = (field: string) => (page: Page, name: string) => page.getByRole("textbox", { name: field }).fill(name);
const KINDS: Record<string, Kind> = {
  "a contact": {
    path: "contacts",
    post: "/contacts$",
    open: /^Nouveau contact/,
    fill: named("Nom"),
    save: "Enregistrer le contact",
  },
  "an expense": {
    path: "depenses",
    post: "/depenses/expenses$",
    open: /^Nouvelle note/,
    async fill(page, name) {
      await press(page, /^Catégorie/);
      await page.getByRole("radio", { name: "Kilomètres" }).click();
      await named("Libellé")(page, name);
      await page.getByRole("textbox", { name: "Quantité" }).fill("25");
    },
    save: "Enregistrer la note",
  },
};

for (const [kind, { path, post, open, fill, save }] of Object.entries(KINDS))
  test(`${kind} whose form was left on a slow line stands in its list once, from the press on`, async ({ page }) => {
    const name = "Abeni Kavira"; // near the top of a list by names
    await signIn(page, "gerant", path);
    await press(page, open);
    await fill(page, name);
    await controls.fault(post, { delay: 12_000 }, { method: "POST" });
    await press(page, save);
    await press(page, "Retour");
    const row = page.getByText(name).filter({ visible: true });
    const isOnItsWay = page.getByText("En cours d'envoi…");
    await expect(isOnItsWay).toBeVisible();
    await expect(row).toHaveCount(1);

    // From now on nothing can be read.
    await page
      .context()
      .route("**/api/**", (route) => (route.request().method() === "GET" ? route.abort() : route.continue()));
    await expect(isOnItsWay).toBeHidden();
    await expect(row).toHaveCount(1);
    await expect(page.getByText("En attente d'envoi")).toBeHidden(); // the space has it
    await rest(page);
    const comeBack = await restartWithoutNetwork(page);
    await expect(row).toHaveCount(1);

    await comeBack();
    await page.reload();
    await expect(page.getByRole("button", { name })).toHaveCount(1);
    await expect(row).toHaveCount(1);
  });
