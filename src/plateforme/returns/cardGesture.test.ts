import { localStore } from "@/core/localStore";
import { nettoyerGesteCarteAuDemarrage, noterGesteCarte, reprendreGesteCarte } from "./cardGesture";

const mockLinks = { first: null as string | null, last: null as string | null };
jest.mock("expo-linking", () => ({
  getInitialURL: async () => mockLinks.first,
  getLinkingURL: () => mockLinks.last,
}));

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

const ANSWER = "tembra://raccordement/jeton?code=a&state=1";
test.each([
  ["the answer starts the app", ANSWER, ANSWER, true],
  ["the answer comes to an app that its icon started, and that the phone ended meanwhile", null, ANSWER, true],
  ["its icon starts the app", null, null, false],
  ["another link starts the app", null, "https://tembra.cd/accueil", false],
])("the check that was under way, when %s", async (_, first, last, isKept) => {
  Object.assign(mockLinks, { first, last });
  await noterGesteCarte({ ecran: "demarrer" });
  await nettoyerGesteCarteAuDemarrage();
  expect(await reprendreGesteCarte()).toEqual(isKept ? { ecran: "demarrer" } : null);
});
