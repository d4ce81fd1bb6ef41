import { signIn as requestsAs } from "../local-platform/client";
import { erase, inSheet, press, signIn, typeInto } from "./app";
import { controls, expect, test } from "./test";

test("an employee asks for an afternoon, and takes it back", async ({ page }) => {
  await signIn(page, "caissier", "conges");
  await press(page, "Demander un congé");
  await press(page, /^Type de congé/);
  await page.getByRole("radio", { name: /^Congés payés/ }).click();
  await page.getByRole("switch", { name: /^Demi-journée/ }).click();
  await press(page, /^Jour/);
  for (let month = 0; month < 4; month += 1) await press(page, "Mois suivant"); // beyond the sample data
  await press(page, /^mardi (8|9|1[0-4]) /);
  await page.getByRole("radio", { name: "Après-midi" }).click();
  const details = [{ path: "dateTo", message: "leave_half_day_single" }]; // of a field that a half day doesn't show
  await controls.fault("/leaves$", { status: 422, code: "validation_failed", details }, { method: "POST" });
  await press(page, "Envoyer la demande");
  await expect(page.getByText("Une demi-journée tient sur un seul jour.")).toBeVisible();
  await press(page, "Envoyer la demande");
  await expect(page.getByText("Demande envoyée : 0,5 jour.")).toBeVisible();

  await press(page, /Après-midi.*En attente/s);
  await press(page, "Retirer la demande");
  await inSheet(page, "Retour");
  await press(page, "Retirer la demande");
  await inSheet(page, "Retirer la demande");
  await expect(page.getByText("Demande retirée.")).toBeVisible();
  await expect(page.getByRole("button", { name: /Après-midi.*En attente/s })).toHaveCount(0);
});

test("an approval whose answer is lost shows as made, and isn't offered again", async ({ page }) => {
  await signIn(page, "gerant", "conges?vue=valider");
  await press(page, /En attente/);
  await controls.fault("/approve$", "lost", { method: "POST" });
  await press(page, "Valider");
  await inSheet(page, "Valider");
  await expect(page.getByLabel("Étape 2 sur 2 : Validé")).toBeVisible();
  await expect(page.getByRole("button", { name: "Valider" })).toHaveCount(0);
});

test("without a network a request that was listed opens, and nothing can be decided", async ({ page, context }) => {
  await signIn(page, "gerant", "conges?vue=valider");
  await expect(page.getByRole("button", { name: /En attente/ }).last()).toBeVisible();
  await context.setOffline(true);
  await press(page, /En attente/);
  await expect(page.getByText("Durée calculée par l'espace")).toBeVisible();
  await expect(page.getByRole("button", { name: "Valider" })).toBeDisabled();
});

test("what is planned is not passed over when it can't be read", async ({ page }) => {
  await controls.fault("filter=upcoming", { status: 422, code: "odoo_user_error" }, { times: 1 });
  await signIn(page, "caissier", "conges");
  await expect(page.getByRole("heading", { name: "Historique" })).toBeVisible();
  await expect(page.getByRole("heading", { name: "À venir" })).toBeVisible();
  await press(page, "Réessayer");
  await expect(page.getByRole("button", { name: "Réessayer" })).toHaveCount(0);
  await expect(page.getByRole("heading", { name: "À venir" })).toBeVisible();
});

test("days that an employee asks for are granted once, although the answer is lost", async ({
  page,
  browser,
  baseURL,
}) => {
  await signIn(page, "caissier", "conges/allocations");
  await press(page, "Demander une allocation");
  await press(page, /^Type de congé/);
  await page.getByRole("radio").first().click();
  await expect(page.getByRole("dialog")).toHaveCount(0); // as it goes it hands the focus back
  await erase(page.getByRole("textbox", { name: "Nombre de jours" }));
  await press(page, "Envoyer la demande");
  await expect(page.getByText("Indiquez un nombre de jours, au moins une demi-journée.")).toBeVisible();
  await typeInto(page.getByRole("textbox", { name: "Nombre de jours" }), "2,5");
  await press(page, "Envoyer la demande");
  await expect(page.getByText("Demande d'allocation envoyée : 2,5 jours.")).toBeVisible();
  await expect(page.getByRole("button", { name: /À valider.*2,5 jours/s }).last()).toBeVisible();

  const gerant = await requestsAs(baseURL!, "gerant");
  const [{ id }] = (await gerant("GET", "conges/allocations?filter=approvals")).body.items;
  const manager = await browser.newPage();
  await signIn(manager, "gerant", `conges/allocations/${id}`);
  await controls.fault("/approve$", "lost", { method: "POST" });
  const decision = manager.waitForRequest(/\/approve$/);
  await press(manager, "Accorder");
  await inSheet(manager, "Accorder");
  expect((await decision).postData()).toBeNull();
  await expect(manager.getByLabel("Étape 2 sur 2 : Accordée")).toBeVisible();
  await expect(manager.getByRole("button", { name: "Accorder" })).toHaveCount(0);
});

test("a request that was taken back meanwhile is gone, and can't be decided", async ({ page }) => {
  await signIn(page, "gerant", "conges?vue=valider");
  await controls.fault("/conges/leaves/\\d+$", { status: 404, code: "not_found" }, { method: "GET" });
  await press(page, /En attente/);
  await expect(page.getByText("N'existe plus")).toBeVisible();
  await expect(page.getByRole("button", { name: "Valider" })).toHaveCount(0);
});
