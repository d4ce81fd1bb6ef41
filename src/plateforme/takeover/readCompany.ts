import type { MvFoundData, MvReadState } from "@/contract/takeover";
import { type JetonLecture, lireDonnees, lireEtat } from "@/plateforme/card/JetonLecture";
import { suiteLectureMobile } from "@/plateforme/card/readToken";

type Wish = { locale: string; loginHint: string | null };
export type Notice = "refuse" | "invalide" | "cancelled" | "network" | "consentCancelled";
export type ReadStep =
  | { k: "idle"; notice?: Notice }
  | { k: "a_autoriser"; raison: string; lienAutorisation: string | null }
  | { k: "indisponible"; motif: string; reessayerDans: number }
  | { k: "trouvees"; data: Extract<MvFoundData, { statut: "trouvees" }> };

const unavailable = (motif: string, reessayerDans?: number | null): ReadStep => ({
  k: "indisponible",
  motif,
  reessayerDans: reessayerDans ?? 0,
});

/** No token: why the reading ends here. */
class Ended {
  constructor(readonly step: ReadStep) {}
}

async function tokenOf(holder: JetonLecture, wish: Wish, forcerConnexion = false): Promise<string> {
  const result = await holder.obtenir({ ...wish, forcerConnexion });
  if (result.ok) return result.jeton;
  if (result.raison === "ferme") throw new Ended(unavailable("non_configure"));
  throw new Ended({ k: "idle", notice: result.raison === "annule" ? "cancelled" : "network" });
}

/** One question to Mirovia; a refused token is renewed once. */
async function ask<Answer extends { statut: string }>(
  request: (token: string) => Promise<Answer>,
  { token, holder, wish }: { token: string; holder: JetonLecture; wish: Wish },
): Promise<{ answer: Answer; token: string }> {
  const answer = await request(token);
  const next = suiteLectureMobile(answer, false);
  if (next === "continuer") return { answer, token };
  holder.oublier();
  if (next === "oublier") return { answer, token };
  const renewed = await tokenOf(holder, wish);
  const second = await request(renewed);
  if (suiteLectureMobile(second, true) === "oublier") holder.oublier();
  return { answer: second, token: renewed };
}

/** Null: nothing stands in the way. */
const obstacleIn = (answer: MvReadState | MvFoundData): ReadStep | null => {
  if (answer.statut === "a_autoriser") return { k: "a_autoriser", ...answer };
  return answer.statut === "indisponible" ? unavailable(answer.motif, answer.reessayerDans) : null;
};

async function read(holder: JetonLecture, wish: Wish, forcerConnexion: boolean): Promise<ReadStep> {
  const token = await tokenOf(holder, wish, forcerConnexion);
  const state = await ask(lireEtat, { token, holder, wish });
  const stopped = obstacleIn(state.answer);
  if (stopped) return stopped;
  const { answer } = await ask(lireDonnees, { token: state.token, holder, wish });
  if (answer.statut === "trouvees") return { k: "trouvees", data: answer };
  return obstacleIn(answer) ?? unavailable("reponse_inattendue");
}

/** Reads a company's data at Mirovia, as far as it gets. Never fails. */
export const readCompany = (holder: JetonLecture, wish: Wish, forcerConnexion = false): Promise<ReadStep> =>
  read(holder, wish, forcerConnexion).catch((failure) =>
    failure instanceof Ended ? failure.step : unavailable("mv_injoignable"),
  );
