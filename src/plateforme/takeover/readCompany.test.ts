import type { JetonLecture } from "@/plateforme/card/JetonLecture";
import { lireDonnees, lireEtat } from "@/plateforme/card/JetonLecture";
import { readCompany } from "./readCompany";

jest.mock("@/plateforme/card/JetonLecture", () => ({ lireEtat: jest.fn(), lireDonnees: jest.fn() }));

const wish = { locale: "fr", loginHint: null };
const refused = { statut: "indisponible", motif: "jeton_lecture_refuse" } as const;
const found = { statut: "trouvees", espaces: [] } as never;

function aHolder(...results: (string | "ferme" | "annule")[]) {
  const obtenir = jest.fn(async () => {
    const next = results.shift()!;
    return next.startsWith("t") ? { ok: true, jeton: next } : { ok: false, raison: next };
  });
  return { obtenir, oublier: jest.fn() } as unknown as JetonLecture & { oublier: jest.Mock };
}

beforeEach(() => jest.resetAllMocks());

test("a refused token is renewed once, and the new one goes on", async () => {
  jest.mocked(lireEtat).mockResolvedValueOnce(refused).mockResolvedValueOnce({ statut: "autorise" });
  jest.mocked(lireDonnees).mockResolvedValueOnce(found);
  const holder = aHolder("t1", "t2");
  expect(await readCompany(holder, wish)).toMatchObject({ k: "trouvees" });
  expect(jest.mocked(lireDonnees)).toHaveBeenCalledWith("t2");

  jest.mocked(lireEtat).mockResolvedValue(refused);
  expect(await readCompany(aHolder("t1", "t2"), wish)).toMatchObject({ motif: "jeton_lecture_refuse" });
});

test("what stands in the way is told apart", async () => {
  expect(await readCompany(aHolder("ferme"), wish)).toMatchObject({ k: "indisponible", motif: "non_configure" });
  expect(await readCompany(aHolder("annule"), wish)).toEqual({ k: "idle", notice: "cancelled" });
  jest.mocked(lireEtat).mockRejectedValueOnce(new Error("away"));
  expect(await readCompany(aHolder("t1"), wish)).toMatchObject({ k: "indisponible", motif: "mv_injoignable" });
});

test("whatever a state calls its consent, the data come from the second question", async () => {
  jest.mocked(lireEtat).mockResolvedValueOnce({ statut: "trouvees" } as never);
  jest.mocked(lireDonnees).mockResolvedValueOnce(found);
  expect(await readCompany(aHolder("t1"), wish)).toEqual({ k: "trouvees", data: found });
});
