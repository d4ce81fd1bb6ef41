import { doubleTap, inSheet, signInAccount } from "./app";
import { controls, expect, test } from "./test";

test("an incident is taken in charge and answered, once, although the answer is lost", async ({ page }) => {
  await signInAccount(page, "support");
  await page.getByRole("button", { name: /^Incidents à traiter, 1/ }).click();
  await page.getByRole("button", { name: /^La caisse ne s'ouvre plus/ }).click();
  await page.getByRole("button", { name: "Prendre en charge" }).click();
  await expect(page.getByText("Incident pris en charge")).toBeVisible();
  await page.getByRole("textbox", { name: "Message" }).fill("Fermez l'application, puis rouvrez-la.");
  await page.getByRole("radio", { name: "En attente du client" }).click();
  await controls.fault("/messages$", "lost", { method: "POST" });
  const send = page.getByRole("button", { name: "Envoyer", exact: true });
  await send.click();
  await expect(page.getByRole("alert")).toContainText("ne répond pas");
  await send.click();
  await expect(page.getByText("Message envoyé")).toBeVisible();
  await expect(page.getByRole("listitem").filter({ hasText: "puis rouvrez-la" })).toHaveCount(1);
  await expect(page.getByText("Olivier Ngoy a passé l'incident à « En attente du client »")).toBeVisible();
});

test("an administrator grants apps; support may only look", async ({ page, browser }) => {
  const support = await browser.newPage();
  await signInAccount(support, "support");
  await signInAccount(page, "admin");
  for (const member of [support, page]) {
    await member.getByRole("tab", { name: "Demandes" }).click();
    await member.getByRole("button", { name: /^Applications pour Boulangerie du Fleuve/ }).click();
  }
  await expect(support.getByText("Lecture seule : seul un administrateur installe ou refuse.")).toBeVisible();
  await page.getByRole("button", { name: "Installer l'application" }).click();
  await expect(page.getByText(/^Demande acceptée/)).toBeVisible();
  await page.getByRole("button", { name: /^Boulangerie du Fleuve, Fiche de l'espace/ }).click();
  await expect(page.getByText("Installation…")).toBeVisible();
});

test("a double tap on one status doesn't set the next, whose button takes its place", async ({ page }) => {
  await signInAccount(page, "admin");
  await page.goto("/admin/demandes");
  await page.getByRole("button", { name: /^Quincaillerie/ }).click();
  await doubleTap(page, "Marquer en cours");
  await expect(page.getByRole("button", { name: "Marquer traitée" })).toBeEnabled();
});

test("a refused request reaches the customer with its reason", async ({ page, browser }) => {
  await signInAccount(page, "admin");
  await page.getByRole("tab", { name: "Demandes" }).click();
  await page.getByRole("button", { name: /^Applications pour Boulangerie du Fleuve/ }).click();
  await page.getByRole("button", { name: "Refuser" }).click();
  await page.getByRole("textbox", { name: /^Motif/ }).fill("Achats demande d'abord un stock à jour.");
  await page.getByRole("button", { name: "Confirmer le refus" }).click();
  await expect(page.getByText(/^Demande refusée.*motif/)).toBeVisible();
  const owner = await browser.newPage();
  await signInAccount(owner);
  await owner.goto("/plateforme/demandes");
  await expect(owner.getByText("Motif : Achats demande d'abord un stock à jour.")).toBeVisible();
});

const PICTURE = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==",
  "base64",
);

test("the team sees the screenshots that came with a report", async ({ page, browser }) => {
  await signInAccount(page);
  await page.goto("/incidents/nouveau");
  await page.getByRole("textbox", { name: "En quelques mots" }).fill("Le tiroir reste fermé");
  await page.getByRole("textbox", { name: "Ce qui se passe" }).fill("Il ne s'ouvre plus depuis ce matin.");
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Ajouter des captures" }).click();
  const files = [
    ["tiroir.png", "image/png"],
    ["caisse.png", "image/png"],
    ["film.gif", "image/gif"],
  ] as const;
  await (await chooser).setFiles(files.map(([name, mimeType]) => ({ name, mimeType, buffer: PICTURE })));
  await expect(page.getByRole("alert")).toHaveText("Format non pris en charge : PNG, JPEG ou WebP.");
  await expect(page.getByRole("button", { name: "Retirer la capture" })).toHaveCount(2);
  await page.getByRole("button", { name: "Retirer la capture" }).last().click();
  await page.getByRole("button", { name: "Envoyer à l'équipe TEMBRA" }).click();
  await expect(page.getByText(/envoyé à l'équipe TEMBRA/)).toBeVisible();

  const support = await browser.newPage();
  await signInAccount(support, "support");
  await support.getByRole("tab", { name: "Incidents" }).click();
  await support.getByRole("button", { name: /^Le tiroir reste fermé/ }).click();
  const picture = support.getByRole("button", { name: /^Ouvrir/ });
  await expect(picture).toHaveCount(1);
  await expect(picture).toHaveAccessibleName("Ouvrir tiroir.png");
  await expect(picture.locator("img")).toHaveJSProperty("naturalWidth", 1);
});

test("what happened since the last look reads as new, and is marked as seen once it was shown", async ({
  page,
  browser,
}) => {
  await signInAccount(page, "support");
  const fresh = page.getByText("Nouvelle", { exact: true });
  const look = async () => {
    const marked = page.waitForResponse(/notifications\/seen$/);
    await page.getByRole("button", { name: /^Notifications/ }).click();
    await marked;
  };
  await look();
  await page.getByRole("button", { name: "Retour" }).click();
  await expect(fresh).toHaveCount(0);

  const colleague = await browser.newPage();
  await signInAccount(colleague, "admin");
  await colleague.getByRole("tab", { name: "Espaces" }).click();
  await colleague.getByRole("searchbox").fill("volcans");
  await colleague.getByRole("button", { name: /^Hôtel des Volcans/ }).click();
  await colleague.getByRole("button", { name: "Suspendre" }).click();
  await inSheet(colleague, "Suspendre");
  await expect(colleague.getByRole("status")).toContainText("Espace suspendu");

  await look();
  await expect(fresh).toHaveCount(1);
  await page.getByRole("button", { name: "Retour" }).click();
  await expect(fresh).toHaveCount(0);
});

test("a space is suspended after a question, never without the network", async ({ page, context }) => {
  await signInAccount(page, "admin");
  await page.getByRole("tab", { name: "Espaces" }).click();
  await page.getByRole("searchbox").fill("volcans");
  await page.getByRole("button", { name: /^Hôtel des Volcans/ }).click();
  const suspend = page.getByRole("button", { name: "Suspendre" });
  await suspend.click();
  await context.setOffline(true);
  await inSheet(page, "Suspendre");
  await expect(page.getByText(/^Cette action demande le réseau/)).toBeVisible();
  await expect(suspend).toHaveCount(1); // the question has gone
  await context.setOffline(false);
  await suspend.click();
  await inSheet(page, "Suspendre");
  await expect(page.getByRole("status")).toContainText("Espace suspendu");
  await expect(page.getByRole("button", { name: "Réactiver" })).toBeVisible();
});

test("states and kinds that this build doesn't know break no page of the console", async ({ page }) => {
  await page.route("**/api/admin/**", async (route) => {
    const response = await route.fetch();
    const answer = (await response.text()).replace(/"(status|kind)":"\w+"/g, '"$1":"paused"');
    await route.fulfill({ response, body: answer });
  });
  await signInAccount(page, "admin");
  const broken = page.getByText("Ces données n'ont pas pu s'afficher");
  const isShown = async (text: string) => {
    await expect(page.getByText(text).or(broken).last()).toBeVisible();
    await expect(broken).toHaveCount(0);
  };
  await isShown("Dernières alertes");
  await page.goto("/admin/notifications");
  await isShown("Notifications");
  await page.goto("/admin/demandes");
  await page.getByRole("radio", { name: /^Toutes/ }).click();
  await page.getByRole("button", { name: /^Quincaillerie/ }).click();
  await isShown("Dieudonné Kalala");
  await page.goto("/admin/espaces");
  await page.getByRole("searchbox").fill("volcans");
  await page.getByRole("button", { name: /^Hôtel des Volcans/ }).click();
  await isShown("Journal");
});
