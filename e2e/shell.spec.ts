/*
 * Tests the frame around the applications: menu, history, change of space, creation without a
 * network, and recovery from an answer that can't be displayed. The tests act through the page and
 * judge by address and visible controls; the one on changing spaces also compares the request log
 * before and after. Order matters where something must be loaded or kept on the phone before the
 * network or the page changes.
 */
import { SPACE, signIn, signInAccount, untilKept } from "./app";
import { controls, expect, test } from "./test";

test("the menu shows where one is, and back from any of its entries is the home", async ({ page }) => {
  await signIn(page);
  await page.getByRole("button", { name: "Ventes", exact: true }).click();
  await page.getByRole("button", { name: "Menu Ventes" }).click();
  const menu = page.getByRole("dialog", { name: "Ventes" });
  await expect(menu.getByRole("button", { name: "Devis et commandes" })).toHaveAttribute("aria-selected", "true");
  await menu.getByRole("button", { name: "À facturer" }).click();
  await expect(page).toHaveURL(`/erp/${SPACE}/ventes?filtre=to_invoice`);
  await expect(menu).toBeHidden();
  // One step back from the second list lands on the home and not on the first list, so a menu
  // entry has to replace the current place in the history.
  await page.goBack();
  await expect(page).toHaveURL("/accueil");
});

test("another space begins at its home, with a menu of its own", async ({ page }) => {
  await signInAccount(page);
  await page.getByRole("button", { name: "Ventes", exact: true }).click();
  await page.getByRole("tab", { name: /^Compte/ }).click();
  await page.getByRole("button", { name: /^Espace courant : Pharmacie du Lac/ }).click();
  await page.getByRole("radio", { name: /^Boulangerie du Fleuve/ }).click();
  await expect(page.getByText("Vous êtes dans Boulangerie du Fleuve.")).toBeVisible();
  await page.getByRole("tab", { name: "Applications" }).click();
  await expect(page).toHaveURL("/accueil");
  await page.getByRole("button", { name: "Menu", exact: true }).click();
  // The sales application was opened in the other space; none of that may carry over into this
  // menu.
  await expect(page.getByText("Aucune application ouverte")).toBeVisible();

  // The length of the log serves as a mark: whatever is logged from here on belongs to the new
  // start, and slice cuts off the rest.
  const before = (await controls.log()).length;
  await page.goto("/erp/boulangerie-du-fleuve/caisse");
  await expect(page.getByText("Comptoir").first()).toBeVisible();
  // A late redirect or a straggling request would come after the title is visible, so the checks
  // wait until the network is quiet.
  await page.waitForLoadState("networkidle");
  await expect(page).toHaveURL("/erp/boulangerie-du-fleuve/caisse"); // a link that starts the app isn't closed again
  const since = (await controls.log()).slice(before);
  expect(since.filter(({ path }) => path.includes(SPACE))).toEqual([]); // nothing is read of the space that was left
});

test("without a network one creates what may wait, and only that", async ({ page, context }) => {
  await signIn(page);
  const create = page.getByRole("button", { name: "Créer" });
  await expect(create).toBeVisible();
  await context.setOffline(true);
  await create.click();
  // The entry stays listed but disabled, with the reason in its label, while the invoice below
  // remains available and says that it will wait.
  await expect(page.getByRole("button", { name: /^Demander un congé.*Réseau requis/ })).toBeDisabled();
  await page.getByRole("button", { name: /^Nouvelle facture, Part au retour du réseau/ }).click();
  await expect(page).toHaveURL(`/erp/${SPACE}/facturation/nouveau`);
});

test("an answer that breaks its screen is read again, also after a restart", async ({ page }) => {
  const answers = /\/api\/erp\/.*\/contacts\/12$/;
  const broken = page.getByText("Ces données n'ont pas pu s'afficher");
  await signIn(page);
  // The real answer is fetched and only people is replaced by null. It still arrives as a success,
  // so it gets stored like a good one and fails only when displayed.
  await page.route(answers, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), people: null } });
  });
  await page.goto(`/erp/${SPACE}/contacts/12`);
  await expect(broken).toBeVisible();
  await page.unroute(answers);
  // The broken answer must be on the phone before the reload. With the route gone, it is this kept
  // copy that breaks the screen again, and only the retry fetches a sound one.
  await untilKept(page, '"people":null');
  await page.reload();
  await expect(broken).toBeVisible();
  await page.getByRole("button", { name: "Réessayer" }).click();
  await expect(page.getByRole("button", { name: "Ajouter la note" })).toBeVisible();
});
