import { expect, type Page, test } from "@playwright/test";
import { controlsOf, signIn as requestsAs } from "../local-platform/client";
import { signIn } from "./app";

let controls: ReturnType<typeof controlsOf>;
test.beforeEach(async ({ baseURL }) => {
  controls = controlsOf(baseURL!);
  await controls.reset();
});
const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last().click();

test("a request that left without a network is ordered, received and billed once", async ({
  page,
  context,
  baseURL,
}) => {
  await signIn(page, "gerant", "achats/nouveau");
  await press(page, /^Fournisseur/);
  await page
    .getByRole("radio", { name: /Amani Mukendi/ })
    .first()
    .click();
  await press(page, "Ajouter un article");
  await page.getByRole("dialog").getByRole("searchbox").fill("ART-0003");
  await press(page, /ART-0003/);
  await context.setOffline(true);
  await press(page, "Enregistrer la demande de prix");
  await expect(page.getByText("Enregistré : partira au retour du réseau.")).toBeVisible();

  await context.setOffline(false);
  const gerant = await requestsAs(baseURL!, "gerant");
  const newest = async () => (await gerant("GET", "achats/orders?limit=1")).body.items[0];
  await expect.poll(async () => (await newest()).vendor).toBe("Amani Mukendi");
  const { id } = await newest();

  await page.goto(`/erp/pharmacie-du-lac/achats/${id}`);
  await press(page, "Confirmer la commande");
  await press(page, "Confirmer la commande");
  await expect(page.getByText("reçu 0/1")).toBeVisible();
  await expect(page.getByRole("button", { name: /^1 Réception/ })).toBeVisible();

  await controls.fault("/bill$", "lost", { method: "POST" });
  await press(page, "Créer la facture");
  await expect(page.getByRole("button", { name: /^1 Facture/ })).toBeVisible();
  await expect(page.getByRole("button", { name: "Créer la facture" })).toBeHidden();
});
