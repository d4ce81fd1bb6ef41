/*
 * Follows applicants through recruitment: recording with a CV, refusal, moving on by stage, and
 * hiring. The first test does all of it on the screen; the other two create their applicant with
 * apply and open the record directly. Stored data and the request log are then read to prove that
 * a move or a hiring took place exactly once, even with the network gone or an answer lost.
 */
import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, press, signIn } from "./app";
import { controls, expect, test } from "./test";

let gerant: Awaited<ReturnType<typeof requestsAs>>;
test.beforeEach(async ({ baseURL }) => {
  gerant = await requestsAs(baseURL!, "gerant");
});
const PATH = "recrutement/applicants";
/**
 * Job 3 is the one titled Gérant, which the last test relies on when it looks for the employee.
 * The returned body also carries the list of stages.
 */
const apply = async (name: string) => (await gerant("POST", PATH, { name, jobId: 3 })).body;

test("an applicant is recorded from a job's board with a CV, then refused with a reason", async ({ page }) => {
  await signIn(page, "gerant", "recrutement");
  await press(page, /^Gérant/);
  await press(page, "Nouveau candidat");
  await expect(page.getByRole("button", { name: "Poste, Gérant" })).toBeVisible();
  // Saving without a name comes first, to show that the form says what is missing and stays open
  // for the rest of the test.
  await press(page, "Enregistrer le candidat");
  await expect(page.getByText("Indiquez le nom du candidat.")).toBeVisible();
  await page.getByRole("textbox", { name: "Nom du candidat" }).fill("Patrick Ilunga");
  // The listener is set up before the click that triggers it and awaited only afterwards. Awaiting
  // it here would block forever, and starting it later could miss the event.
  const chooser = page.waitForEvent("filechooser");
  await press(page, "Joindre le CV");
  await inSheet(page, "Choisir un fichier PDF");
  await (await chooser).setFiles({ name: "patrick.pdf", mimeType: "application/pdf", buffer: Buffer.from("%PDF-1.4") });
  await expect(page.getByText("Nouveau CV : envoyé à l'enregistrement.")).toBeVisible();
  await press(page, "Enregistrer le candidat");
  await expect(page.getByText("Candidature enregistrée pour Patrick Ilunga.")).toBeVisible();
  await expect(page.getByRole("button", { name: /patrick\.pdf/ })).toBeVisible();

  await press(page, "Plus d'actions");
  await inSheet(page, "Refuser");
  // The first attempt has no reason chosen and must be turned down inside the sheet; the second,
  // with a reason, goes through.
  await inSheet(page, "Refuser la candidature");
  await expect(page.getByText("Choisissez le motif du refus.")).toBeVisible();
  await page.getByRole("radio", { name: "Ne répond plus" }).click();
  await inSheet(page, "Refuser la candidature");
  await expect(page.getByText("Refusé", { exact: true })).toBeVisible();
  await expect(page.getByRole("button", { name: /^Passer à/ })).toHaveCount(0);
});

test("without a network an applicant moves on once; a stage that writes to them asks first", async ({
  page,
  context,
}) => {
  const { id } = await apply("Nadine Kalala");
  await signIn(page, "gerant", `recrutement/candidat/${id}`);
  const next = page.getByRole("button", { name: "Passer à : Premier entretien" });
  await expect(next).toBeVisible();
  await context.setOffline(true);
  await next.click();
  // The pattern uses \s inside the quotation marks because it also matches a non-breaking space.
  await expect(page.getByText(/passera à l'étape «\sPremier entretien\s» au retour du réseau/)).toBeVisible();
  // While the move waits on the phone no further one is offered, so a second tap can't queue
  // another.
  await expect(page.getByRole("button", { name: /^Passer à/ })).toHaveCount(0);
  await context.setOffline(false);

  // This button appears only once the applicant has reached the first interview, so pressing it
  // also waits for the queued move to arrive.
  await press(page, "Passer à : Essai en boutique");
  await expect(page.getByText(/envoie un e-mail automatique à Nadine Kalala/)).toBeVisible();
  await inSheet(page, "Annuler");
  expect((await gerant("GET", `${PATH}/${id}`)).body.stage.name).toBe("Premier entretien");
  // The cancelled second move must leave no trace, and the queued one must have been sent a single
  // time: one entry, answered with 200.
  const moves = (await controls.log()).filter(({ path }) => path.endsWith("/stage"));
  expect(moves.map(({ status }) => status)).toEqual([200]);
});

test("one employee is made of an applicant, although the answer was lost", async ({ page }) => {
  const { id, stages } = await apply("Olivier Ngoy");
  // The applicant is taken straight to the last of the stages, where the record offers to create
  // the employee.
  await gerant("POST", `${PATH}/${id}/stage`, { stageId: stages.at(-1).id });
  await signIn(page, "gerant", `recrutement/candidat/${id}`);
  await controls.fault("/employee$", "lost", { method: "POST" });
  await press(page, "Créer l'employé");
  await inSheet(page, "Créer l'employé");
  await press(page, /Olivier Ngoy, Fiche employé/);
  await expect(page).toHaveURL(/\/employes\/\d+$/);
  const { items } = (await gerant("GET", "employes/employees?q=Olivier%20Ngoy")).body;
  // Exactly one match is required: none would mean that the hiring was lost, two that it was
  // repeated after the missing answer.
  expect(items.filter(({ jobTitle }: { jobTitle: string }) => jobTitle === "Gérant")).toHaveLength(1);
});
