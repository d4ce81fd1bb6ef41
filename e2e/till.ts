import { press, SPACE, signIn, untilStocked } from "./app";
import { expect, type Page } from "./test";

export const COUNTER = 1; // a register that is open, and may sell without a network

/** A sale in cash that waits on the phone, made by the manager. It ends at the register, still without a network. */
export async function sellOffline(page: Page): Promise<void> {
  await signIn(page, "gerant");
  await untilStocked(page);
  await page.goto(`/erp/${SPACE}/caisse/${COUNTER}`);
  await expect(page.getByText("Espèces attendues")).toBeVisible();
  await page.context().setOffline(true);
  await press(page, "Nouvelle vente");
  await press(page, /^Ajouter .* n° 2,/);
  await press(page, /^Encaisser/);
  await press(page, /^Enregistrer la vente/);
  await expect(page).toHaveURL(/ticket-hl/);
  await press(page, "Retour");
  await expect(page).not.toHaveURL(/ticket-hl/);
  await press(page, "Retour");
}
