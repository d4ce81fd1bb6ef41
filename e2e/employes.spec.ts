import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, press, restartWithoutNetwork, signIn, untilKept } from "./app";
import { controls, expect, test } from "./test";

test("a colleague is found, and gets a new number without a network", async ({ page, context, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const { id, name } = (await gerant("GET", "employes/employees?limit=1")).body.items[0];
  await signIn(page, "gerant", "employes");
  await page.getByRole("searchbox", { name: "Nom, poste ou e-mail" }).fill(name);
  await expect(page.getByText("1 personne dans l'annuaire")).toBeVisible(); // a tap on a list that is just drawn anew is lost
  await press(page, new RegExp(`^${name}`));
  await press(page, "Modifier");
  const mobile = page.getByRole("textbox", { name: /^Portable professionnel/ });
  await mobile.fill("(081) 234 5678");
  await press(page, "Enregistrer");
  await expect(page.getByText("Ce numéro n'est pas valide. Exemple : +243 81 234 5678.")).toBeVisible();
  await context.setOffline(true);
  await mobile.fill("+243 81 234 5678");
  await press(page, "Enregistrer");
  await expect(page.getByText(/Une modification attend l'envoi/)).toBeVisible();
  await expect(page.getByRole("button", { name: "Modifier" })).toHaveCount(0);

  await context.setOffline(false);
  await expect(page.getByRole("button", { name: "Modifier" })).toBeVisible();
  await expect(page.getByText("+243 81 234 5678")).toBeVisible();
  const edits = (await controls.log()).filter(({ method }) => method === "PATCH");
  expect(edits.map(({ status }) => status)).toEqual([200]);
  expect((await gerant("GET", `employes/employees/${id}`)).body.mobilePhone).toBe("+243 81 234 5678");
});

test("somebody who leaves needs a reason, and is out of the directory although the answer was lost", async ({
  page,
  baseURL,
}) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const { items, total } = (await gerant("GET", "employes/employees?limit=1")).body;
  const { name } = items[0];
  await signIn(page, "gerant", "employes");
  await press(page, new RegExp(`^${name}`));
  await press(page, "Plus d'actions");
  await inSheet(page, "Départ");
  await inSheet(page, "Enregistrer le départ");
  await expect(page.getByText("Choisissez un motif.")).toBeVisible();
  await press(page, /^Motif/);
  await page.getByRole("radio", { name: "Démission" }).click();
  await controls.fault("/departure$", "lost", { method: "POST" });
  await inSheet(page, "Enregistrer le départ");
  await expect(page.getByRole("dialog").getByRole("alert")).toBeVisible();
  await inSheet(page, "Enregistrer le départ");
  await expect(page.getByText(`Départ enregistré pour ${name}.`)).toBeVisible();
  await expect(page.getByText(`${total - 1} personnes dans l'annuaire`)).toBeVisible();
});

test("a wage is shown, but never written to the phone", async ({ page, baseURL }) => {
  const gerant = await requestsAs(baseURL!, "gerant");
  const [{ id, name }] = (await gerant("GET", "employes/employees?limit=1")).body.items;
  await signIn(page, "gerant", `employes/${id}`);
  const wage = page.getByText("Salaire mensuel brut");
  await expect(wage).toBeVisible();
  await untilKept(page, `"employes","detail",${id}`);
  await restartWithoutNetwork(page);
  await expect(page.getByRole("heading", { name })).toBeVisible();
  await expect(page.getByText("Coordonnées")).toBeVisible();
  await expect(wage).toHaveCount(0);
});
