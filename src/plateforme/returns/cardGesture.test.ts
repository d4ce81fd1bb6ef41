import { localStore } from "@/core/localStore";
import { noterGesteCarte, reprendreGesteCarte } from "./cardGesture";

const MINUTE = 60_000;

test("the screen that was checking a card is found again once, for a quarter of an hour", async () => {
  const gesture = { ecran: "espace", subdomain: "atelier" } as const;
  await noterGesteCarte(gesture);
  expect(await reprendreGesteCarte()).toEqual(gesture);
  expect(await reprendreGesteCarte()).toBeNull();
  await noterGesteCarte({ ecran: "demarrer" });
  expect(await reprendreGesteCarte(Date.now() + 16 * MINUTE)).toBeNull();
  await localStore.setJSON("tembra.plateforme.geste-carte", { ecran: "espace", le: Date.now() });
  expect(await reprendreGesteCarte()).toBeNull();
});
