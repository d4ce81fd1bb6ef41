import { rest, signIn } from "./app";
import { controls, expect, type Page, test } from "./test";

test.beforeEach(async ({ page }) => {
  await signIn(page, "gerant", "contacts/3");
});
const sent = async () =>
  (await controls.log())
    .filter(({ method, path }) => method === "POST" && /chatter|attachments|done/.test(path))
    .map(({ path, status }) => `${path.split("/").at(-1)} ${status}`);

async function attach(page: Page, name: string, size: number) {
  await page.getByRole("button", { name: "Joindre" }).click();
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Fichier PDF" }).click();
  await (await chooser).setFiles({ name, mimeType: "application/pdf", buffer: Buffer.alloc(size) });
}

test("what is written without a network shows at once, and reaches the space once", async ({ page, context }) => {
  const done = page.getByRole("button", { name: "Marquer comme fait : Relancer pour la facture" });
  await expect(done).toBeVisible();
  await context.setOffline(true);
  await expect(page.getByText(/^Hors ligne/).last()).toBeVisible();
  await page.getByRole("textbox", { name: "Note" }).fill("Rappeler lundi");
  await page.getByRole("button", { name: "Ajouter la note" }).dblclick();
  await done.click();
  await attach(page, "reçu.pdf", 2000);
  await expect(page.getByText("En attente d'envoi")).toHaveCount(2);
  await expect(done).toHaveCount(0);
  expect(await sent()).toEqual([]);

  await controls.fault("/chatter/partner/3\\?", { delay: 1500 }, { times: 9 });
  await context.setOffline(false);
  await expect.poll(sent).toEqual(["notes 200", "done 204", "attachments 200"]);
  expect(await page.getByText("Rappeler lundi").count()).toBe(1); // sent, and not read again yet: it must not vanish
  expect(await done.count()).toBe(0);
  await expect(page.getByText("En attente d'envoi")).toHaveCount(0);
  await expect(page.getByText("Rappeler lundi")).toHaveCount(1);
  await expect(page.getByText("reçu.pdf")).toHaveCount(1);
  await expect(done).toHaveCount(0);
});

test("a note on its way stands in the history once, also when the record is opened again; refused, it comes back", async ({
  page,
}) => {
  const field = page.getByRole("textbox", { name: "Note" }).filter({ visible: true });
  const note = page.getByText("Rappeler lundi").filter({ visible: true });
  const add = async () => {
    await field.fill("Rappeler lundi");
    await page.getByRole("button", { name: "Ajouter la note" }).filter({ visible: true }).click();
  };
  const contact = page.getByRole("button", { name: /, Client/ }).first();
  await page.goto("/erp/pharmacie-du-lac/contacts");
  await contact.click();
  await controls.fault("/notes$", { delay: 6000 }, { method: "POST" });
  await add();
  await expect(page.getByText("En cours d'envoi…")).toBeVisible();
  await expect(note).toHaveCount(1);
  await page.getByRole("button", { name: "Retour" }).last().click();
  await rest(page);
  await contact.click();
  await expect(page.getByText("En cours d'envoi…").filter({ visible: true })).toBeVisible();
  await expect(note).toHaveCount(1);
  await expect(page.getByText("En cours d'envoi…")).toHaveCount(0);
  await expect(note).toHaveCount(1);

  await controls.fault("/notes$", { status: 422, code: "odoo_user_error", message: "Fiche verrouillée." });
  await add();
  await expect(page.getByText("Fiche verrouillée.")).toBeVisible();
  await expect(field).toHaveValue("Rappeler lundi");
});

test("a mark that the space refuses is taken back, in its words; a file too large never leaves", async ({ page }) => {
  const done = page.getByRole("button", { name: "Marquer comme fait : Relancer pour la facture" });
  await controls.fault("/done$", { status: 422, code: "odoo_user_error", message: "Activité verrouillée." });
  await done.click();
  await expect(page.getByText("Activité verrouillée.")).toBeVisible();
  await expect(done).toBeVisible();
  await page.getByRole("button", { name: "Fermer" }).click();
  await attach(page, "gros.pdf", 10 * 1024 * 1024 + 1);
  await expect(page.getByText("Ce fichier est trop lourd.")).toBeVisible();
  expect(await sent()).toEqual(["done 422"]);
});

test("a file of the record is opened, and says why when it can't be", async ({ page }) => {
  const contract = page.getByRole("button", { name: /^Contrat de fourniture.pdf, / });
  const saved = page.waitForEvent("download");
  await contract.click();
  expect((await saved).suggestedFilename()).toBe("Contrat de fourniture.pdf");
  await controls.fault("/attachments/", { status: 403, code: "odoo_access_denied" }, { times: 2 });
  await contract.click();
  await expect(page.getByText("Vos droits dans l'espace ne permettent pas cette action.")).toBeVisible();
});

test("the whole history, page by page", async ({ page }) => {
  await page.getByRole("button", { name: "Tout l'historique" }).click();
  const sheet = page.getByRole("dialog");
  await sheet.getByRole("button", { name: "Messages plus anciens" }).click();
  await expect(sheet.getByRole("button", { name: "Messages plus anciens" })).toHaveCount(0);
  await expect(sheet.getByText(/^\d+ \S+, \d\d:\d\d$/)).toHaveCount(46);
});

test("a space whose ERP has no chatter shows none", async ({ page }) => {
  const message = "KeyError: tembra.mobile.chatter";
  await controls.fault("/chatter/partner/4", { status: 422, code: "odoo_error", message });
  await page.goto("/erp/pharmacie-du-lac/contacts/4");
  await expect(page.getByText("Coordonnées").last()).toBeVisible();
  await expect(page.getByText("Historique")).toHaveCount(0);
});
