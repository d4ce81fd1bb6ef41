import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, press, sent, signIn } from "./app";
import { expect, test } from "./test";

test("an opportunity goes from the first call to its quotation, part of the way without a network", async ({
  page,
  context,
  baseURL,
}) => {
  await signIn(page, "gerant", "crm");
  await page.getByRole("button", { name: "Nouvelle opportunité" }).click();
  await page.getByRole("textbox", { name: "Intitulé" }).fill("Trousses pour l'école");
  await page.getByRole("textbox", { name: "Téléphone" }).fill("+243 990 000 001");
  await page.getByRole("textbox", { name: "Montant espéré" }).fill("450");
  await page.getByRole("button", { name: "Enregistrer" }).click();
  await expect(page.getByRole("group", { name: /^Montant espéré, 450,00/ })).toBeVisible();
  const id = Number(page.url().match(/\/crm\/(\d+)/)?.[1]);

  await context.setOffline(true);
  await page.getByRole("button", { name: /Proposition/ }).click();
  await expect(page.getByText(/Piste passée à «\sProposition\s»/)).toBeVisible();
  await expect(page.getByRole("button", { name: "Modifier" })).toBeHidden();
  expect(await sent(/\/stage$/)).toEqual([]);

  await context.setOffline(false);
  await expect.poll(() => sent(/\/stage$/)).toEqual([200]);
  await expect(page.getByRole("button", { name: "Modifier" })).toBeVisible();
  const gerant = await requestsAs(baseURL!, "gerant");
  expect((await gerant("GET", `crm/leads/${id}`)).body).toMatchObject({
    stage: { name: "Proposition" },
    expectedRevenue: { amount: 450 },
  });

  await press(page, "Nouveau devis");
  await inSheet(page, "Choisir le client");
  await press(page, /^Fiche du client/);
  await page
    .getByRole("radio", { name: /Amani Bahati/ })
    .first()
    .click();
  await press(page, "Enregistrer");
  await expect(page).toHaveURL(/\/crm\/\d+$/);
  await press(page, "Nouveau devis");
  await expect(page.getByText(/Depuis l'opportunité «\sTrousses pour l'école\s»/)).toBeVisible();
});

test("a board is where it was once a card has been looked at", async ({ page }) => {
  await signIn(page, "gerant", "crm");
  const card = page.getByRole("button", { name: /n° / }).nth(5);
  await card.hover();
  await page.mouse.wheel(0, 300);
  await page.waitForTimeout(500);
  const place = await card.boundingBox();
  await card.click();
  await expect(page).toHaveURL(/\/crm\/\d+$/);
  await page.goBack();
  await expect(page).toHaveURL(/\/crm$/);
  await expect.poll(() => card.boundingBox()).toEqual(place);
});

test("a planned call is marked done once, with or without a network", async ({ page, context }) => {
  await signIn(page, "gerant", "crm");
  await expect(page.getByRole("button", { name: /n° / }).first()).toBeVisible();
  await page.goto("/erp/pharmacie-du-lac/crm/activites?portee=all");
  const done = page.getByRole("button", { name: /^Marquer faite/ });
  await expect(done.first()).toBeVisible();
  const count = await done.count();
  await context.setOffline(true);
  await done.first().click();
  await expect(page.getByRole("button", { name: /En attente d'envoi/ })).toBeVisible();
  await expect(done).toHaveCount(count - 1);

  await context.setOffline(false);
  await expect.poll(() => sent(/activities\/\d+\/done$/)).toEqual([204]);
  await expect(page.getByRole("button", { name: /En attente d'envoi/ })).toBeHidden();
});

test("without a network a new search doesn't show the former cards as its own", async ({ page, context }) => {
  await signIn(page, "gerant", "crm");
  const card = page.getByRole("button", { name: /n° / }).first();
  await expect(card).toBeVisible();
  await context.setOffline(true);
  await page.getByRole("searchbox").fill("zzzz");
  await expect(page.getByText("Pas encore consulté")).toBeVisible();
  await expect(card).toBeHidden();
  await page.getByRole("searchbox").fill("");
  await expect(card).toBeVisible();
});
