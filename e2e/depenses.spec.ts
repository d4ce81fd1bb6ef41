import { signIn as requestsAs } from "../local-platform/client";
import { erase, inSheet, press, sent, signIn } from "./app";
import { controls, expect, test } from "./test";

const RECEIPT = {
  name: "recu.png",
  mimeType: "image/png",
  buffer: Buffer.from(
    "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==",
    "base64",
  ),
};

test("a receipt photographed without a network reaches the manager once", async ({ page, context }) => {
  await signIn(page, "caissier", "depenses");
  await expect(page.getByRole("button", { name: /^Soumettre les/ })).toBeVisible();
  await expect
    .poll(async () => (await controls.log()).filter(({ path }) => /lookup\/product/.test(path)).at(-1)?.status)
    .toBe(200); // the form's categories, fetched before it was ever opened
  await context.setOffline(true);
  await press(page, "Nouvelle note");
  await press(page, /^Catégorie/);
  await page.getByRole("radio", { name: "Kilomètres" }).click();
  const chooser = page.waitForEvent("filechooser");
  await press(page, "Galerie");
  await (await chooser).setFiles(RECEIPT);
  await page.getByRole("textbox", { name: "Libellé" }).fill("Livraison à Uvira");
  await page.getByRole("textbox", { name: "Quantité" }).fill("25");
  await press(page, "Enregistrer la note");
  await expect(page.getByText("Livraison à Uvira")).toBeVisible();
  await expect(page.getByText("10,00 $")).toBeVisible(); // 25 km, not the amount of 0 that travels
  await controls.fault("/depenses/expenses\\?", { delay: 2000 }, { method: "GET" }); // the list comes late
  await context.setOffline(false);
  await expect.poll(() => sent(/depenses\/expenses$/)).toEqual([200]);
  for (let i = 0; i < 10; i++) {
    await expect(page.getByText("Livraison à Uvira")).toHaveCount(1, { timeout: 1 });
    await page.waitForTimeout(250);
  }

  await press(page, /^Livraison à Uvira/);
  await expect(page.getByRole("img", { name: "Photo du justificatif" })).toHaveJSProperty("naturalWidth", 1);
  await press(page, "Retour");
  await controls.fault("/submit$", "lost", { method: "POST" });
  await press(page, /^Soumettre les/);
  await press(page, "Soumettre à mon responsable");
  await expect(page.getByText("Rien à soumettre")).toBeVisible(); // its answer was lost, but the list tells
  expect(await sent(/submit$/)).toHaveLength(1);
});

test("a manager refuses a report with a reason", async ({ page }) => {
  await signIn(page, "gerant", "depenses?vue=valider");
  await press(page, /^Fiston Mwamba.*8 notes/);
  await expect(page).toHaveURL(/\/rapport\/\d+$/);
  const report = page.url();
  await press(page, "Refuser");
  const refuse = page.getByRole("dialog").getByRole("button", { name: "Refuser" });
  await expect(refuse).toBeDisabled();
  await page.getByRole("textbox", { name: "Motif du refus" }).fill("Reçu illisible");
  await refuse.click();
  await expect(page.getByText("Frais refusés pour Fiston Mwamba.")).toBeVisible();
  await expect(page.getByRole("radio", { name: /^À valider/ })).toContainText("1");
  await page.goto(report);
  await expect(page.getByText("Frais refusés : Reçu illisible")).toBeVisible();
});

test("an expense whose change waits is not submitted before it", async ({ page, context }) => {
  await signIn(page, "caissier", "depenses");
  const submit = page.getByRole("button", { name: /^Soumettre les/ });
  await expect(submit).toHaveText("Soumettre les 5 notes");
  await press(page, /^Kilomètres vers le marché/);
  await press(page, "Modifier");
  const quantity = page.getByRole("textbox", { name: "Quantité" });
  await erase(quantity);
  await press(page, "Enregistrer les modifications");
  await expect(page.getByText("Indiquez une quantité.")).toBeVisible();
  await quantity.fill("7");
  await context.setOffline(true);
  await press(page, "Enregistrer les modifications");
  await expect(page.getByText("Modification en attente d'envoi")).toBeVisible();
  await expect(page.getByRole("button", { name: "Soumettre à mon responsable" })).toBeHidden();
  await press(page, "Retour");
  await expect(submit).toHaveText("Soumettre les 4 notes");
  await expect(
    page.getByRole("button", { name: /^Kilomètres vers le marché.*En attente d'envoi, 2,80 \$, ≈ 7 980 FC/ }),
  ).toBeVisible();
  await context.setOffline(false);
  await expect(submit).toHaveText("Soumettre les 5 notes");
  expect(await sent(/depenses/)).toEqual([200]);

  await press(page, /^Kilomètres vers le marché/);
  await press(page, "Modifier");
  await quantity.fill("8");
  await controls.fault("/expenses/", { delay: 4000 }, { method: "PATCH" });
  await press(page, "Enregistrer les modifications");
  await press(page, "Retour"); // it is still on its way
  await press(page, "Retour");
  await expect(submit).toHaveText("Soumettre les 4 notes");
  await expect(submit).toHaveText("Soumettre les 5 notes");
});

test("a manager approves a report; its owner takes another one back, and submits it again", async ({
  page,
  browser,
  baseURL,
}) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const [first, second] = (await gerant("GET", "depenses/approvals")).body.items;
  const stateOf = async ({ id }: { id: number }) => (await gerant("GET", `depenses/reports/${id}`)).body.state;
  await signIn(page, "gerant", "depenses?vue=valider");
  await press(page, new RegExp(`${first.employee.name}.*${first.expenseCount} note`, "s"));
  const approval = page.waitForRequest(/\/approve$/);
  await press(page, "Valider le rapport");
  await inSheet(page, "Valider le rapport");
  expect((await approval).postData()).toBeNull();
  await expect(page.getByText(`Frais validés pour ${first.employee.name}.`)).toBeVisible();
  await expect(page).toHaveURL(/depenses\?vue=valider$/);
  expect(await stateOf(first)).toBe("approve");

  const owner = await browser.newPage();
  await signIn(owner, "caissier", `depenses/rapport/${second.id}`);
  await press(owner, "Remettre en brouillon");
  await inSheet(owner, "Remettre en brouillon");
  await expect(owner.getByText(/^Rapport en brouillon/)).toBeVisible();
  expect(await stateOf(second)).toBe("draft");
  await press(owner, "Soumettre le rapport");
  await press(owner, "Soumettre à mon responsable");
  await expect(owner.getByText("Rapport soumis à votre responsable.")).toBeVisible();
  expect([await stateOf(second), await sent(/depenses/)]).toEqual(["submit", [200, 200, 204]]);
});
