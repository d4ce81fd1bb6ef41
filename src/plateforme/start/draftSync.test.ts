import { type DraftContent, depuisBrouillonMobile, type StartDraft } from "@/contract/draft";
import { ApiError } from "@/core/apiError";
import { createDraftSync, lireGarde, SYNC_VIERGE } from "./draftSync";
import { brouillonVide } from "./form";

jest.useFakeTimers();
const ID = "5face000-0000-4000-8000-000000000001";
const KEY = "draft";
const form = (name: string, step = 0): StartDraft => ({ ...brouillonVide("fr"), name, step });

type Sent = { ecritureId: string; revisionBase: number | null; contenu: DraftContent };

/** A phone and the platform's copy. `refuse`: what the next writes get, `refuseRead`: what reads get. */
function aPhone() {
  const kept = new Map<string, unknown>();
  const sent: Sent[] = [];
  const state = {
    online: true,
    server: null as { revision: number; contenu: DraftContent } | null,
    refuse: [] as (ApiError | null)[],
    refuseRead: null as ApiError | null,
    writesTake: 0, // milliseconds on the way there
    readsTake: 0, // on the way back
  };
  const takes = (milliseconds: number) => new Promise<void>((done) => setTimeout(done, milliseconds));
  const view = () =>
    state.server && { ...state.server, generation: ID, modifieLe: "2026-03-30T08:00:00Z", appareil: "web" };
  let ids = 0;
  let backOnline = () => {};
  const sync = createDraftSync({
    async api(_, { method = "GET", body } = {}) {
      if (method === "GET") {
        const brouillon = view();
        if (state.readsTake) await takes(state.readsTake);
        if (state.refuseRead) throw state.refuseRead;
        return { brouillon };
      }
      if (method === "DELETE") return undefined;
      sent.push(body as Sent);
      if (state.writesTake) await takes(state.writesTake);
      const refusal = state.refuse.shift();
      if (refusal) throw refusal;
      const { contenu, revisionBase } = body as Sent;
      if (state.server && state.server.revision !== revisionBase)
        throw new ApiError(409, "brouillon_perime", "", { brouillon: view() });
      state.server = { revision: (revisionBase ?? 0) + 1, contenu };
      return { generation: ID, revision: state.server.revision, modifieLe: "x" };
    },
    store: {
      getJSON: async <T>(key: string) => (kept.get(key) as T) ?? null,
      setJSON: async (key, value) => void kept.set(key, value),
      remove: async (key) => void kept.delete(key),
    },
    newId: () => `id${++ids}`,
    isOnline: () => state.online,
    onConnectivity: (changed) => (backOnline = changed),
  });
  sync.noterBrouillon(KEY, form(""), { compte: true }); // as the form does when it opens
  const conflict = () => sync.shown.get()[KEY]?.conflit?.type;
  const names = () => sent.map(({ contenu }) => contenu.entreprise.name);
  const goOnline = (online: boolean) => {
    state.online = online;
    backOnline();
  };
  return { sync, state, sent, names, kept, conflict, goOnline };
}
const wait = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);

test("typing sends one write after a pause, built on the one before", async () => {
  const { sync, names, sent } = aPhone();
  for (const name of ["K", "Ka", "Kal"]) {
    sync.noterBrouillon(KEY, form(name), { compte: true });
    await wait(1000);
  }
  await wait(500);
  sync.noterBrouillon(KEY, form("Kalala"), { compte: true });
  await wait(1500);
  expect([names(), sent.map(({ revisionBase }) => revisionBase)]).toEqual([
    ["Kal", "Kalala"],
    [null, 1],
  ]);
});

test("what is typed while a write is on its way follows it, as a write of its own", async () => {
  const { sync, state, sent, names } = aPhone();
  state.writesTake = 3000;
  sync.noterBrouillon(KEY, form("Kal"), { compte: true });
  await wait(1500 + 100);
  sync.noterBrouillon(KEY, form("Kalala"), { compte: true });
  await wait(10_000);
  expect(names()).toEqual(["Kal", "Kalala"]);
  expect(sent[1]!.ecritureId).not.toBe(sent[0]!.ecritureId);
});

test("failures are tried again ever later with the same id, and the network is waited for", async () => {
  const { sync, state, sent, goOnline } = aPhone();
  state.refuse = [new ApiError(0, "network"), new ApiError(503, "error")];
  sync.noterBrouillon(KEY, form("Kalala"), { compte: true });
  await wait(1500 + 2000);
  expect(sent).toHaveLength(2);
  await wait(3999);
  expect(sent).toHaveLength(2);
  await wait(1);
  expect(new Set(sent.map(({ ecritureId }) => ecritureId))).toEqual(new Set(["id1"]));

  goOnline(false);
  sync.noterBrouillon(KEY, form("Kalala & fils"), { compte: true });
  await wait(60_000);
  expect(sent).toHaveLength(3);
  goOnline(true);
  await wait(2000);
  expect(sent).toHaveLength(4);
});

test("a change made elsewhere asks which to keep, and what was chosen is written over it", async () => {
  const { sync, state, names, conflict } = aPhone();
  sync.noterBrouillon(KEY, form("Ici"), { compte: true });
  await wait(1500);
  state.server = { revision: 5, contenu: depuisBrouillonMobile(form("Ailleurs")) };
  sync.noterBrouillon(KEY, form("Ici aussi"), { compte: true });
  await wait(1500);
  expect(conflict()).toBe("choisir");
  sync.noterBrouillon(KEY, form("Encore ici"), { compte: true });
  await wait(60_000);
  expect(names()).toHaveLength(2); // nothing leaves meanwhile
  const found = sync.shown.get()[KEY]?.conflit;
  sync.garderCopie(KEY, found?.type === "choisir" ? found.serveur : null);
  await wait(0);
  expect([conflict(), state.server.contenu.entreprise.name]).toEqual([undefined, "Encore ici"]);
});

test.each([false, true])(
  "a write that arrived although its answer was lost is nobody else's change; restarted: %s",
  async (isRestarted) => {
    const { sync, state, conflict } = aPhone();
    state.refuse = [new ApiError(0, "network")];
    sync.noterBrouillon(KEY, form("Kalala"), { compte: true });
    await wait(1500);
    state.server = { revision: 1, contenu: depuisBrouillonMobile(form("Kalala")) };
    sync.noterBrouillon(KEY, form("Kalala & fils"), { compte: true });
    if (isRestarted) {
      sync.fermer(KEY); // the phone's copy is all that is left
      const { brouillon, sync: syncInitiale } = (await sync.chargerGarde(KEY))!;
      sync.noterBrouillon(KEY, brouillon, { compte: true, syncInitiale });
      void sync.verifierAuChargement(KEY, brouillon, syncInitiale);
    }
    await wait(1500 + 2000);
    expect([conflict(), state.server.contenu.entreprise.name]).toEqual([undefined, "Kalala & fils"]);
  },
);

test.each([
  ["nothing", []],
  ["an earlier draft", ["Kalala"]],
])("%s read before the phone's last write is no change made elsewhere", async (_, earlier) => {
  const { sync, state, conflict, names } = aPhone();
  for (const name of earlier) {
    sync.noterBrouillon(KEY, form(name), { compte: true });
    await wait(1500);
  }
  Object.assign(state, { writesTake: 100, readsTake: 200 });
  const latest = form("Kalala & fils");
  sync.noterBrouillon(KEY, latest, { compte: true });
  await wait(1500);
  void sync.verifierAuChargement(KEY, latest, SYNC_VIERGE); // the form is opened again while the write is on its way
  await wait(5000);
  expect([conflict(), names()]).toEqual([undefined, [...earlier, "Kalala & fils"]]);
  sync.noterBrouillon(KEY, form("Kalala et filles"), { compte: true });
  await wait(5000);
  expect([conflict(), state.server?.contenu.entreprise.name]).toEqual([undefined, "Kalala et filles"]);
});

test.each([
  [429, 1],
  [503, 1],
  [404, 0],
])("a comparison answered %i: %i writes follow", async (status, count) => {
  const { sync, state, sent } = aPhone();
  state.refuseRead = new ApiError(status, "error");
  await sync.verifierAuChargement(KEY, form(""), SYNC_VIERGE);
  sync.noterBrouillon(KEY, form("Kalala"), { compte: true });
  await wait(60_000);
  expect(sent).toHaveLength(count);
});

test("a draft that was erased elsewhere is sent again as a new one, once the person says so", async () => {
  const { sync, state, sent, conflict } = aPhone();
  sync.noterBrouillon(KEY, form("Kalala"), { compte: true });
  await wait(1500);
  state.server = null;
  await sync.verifierAuChargement(KEY, form("Kalala"), SYNC_VIERGE);
  expect(conflict()).toBe("absent");
  state.readsTake = 100;
  const compared = sync.verifierAuChargement(KEY, form("Kalala"), SYNC_VIERGE);
  expect(conflict()).toBeUndefined(); // no choice is offered while the copies are compared
  await wait(100);
  await compared;
  sync.garderCopie(KEY, null);
  await wait(0);
  expect(new Set(sent.map(({ ecritureId }) => ecritureId)).size).toBe(2);
});

test("opened on an empty form, the account's draft is offered; another step alone is no conflict", async () => {
  const { sync, state, conflict, sent } = aPhone();
  state.server = { revision: 1, contenu: depuisBrouillonMobile(form("Ailleurs")) };
  await sync.verifierAuChargement(KEY, form(""), SYNC_VIERGE);
  expect(conflict()).toBe("reprendre");
  await sync.verifierAuChargement(KEY, form("Ailleurs", 2), SYNC_VIERGE);
  await wait(0);
  expect([conflict(), sent.map(({ contenu }) => contenu.etape)]).toEqual([undefined, ["adresse"]]);
});

test("a draft that was forgotten during a write stays so", async () => {
  const { sync, kept } = aPhone();
  sync.noterBrouillon(KEY, form("Kalala"), { compte: true });
  jest.advanceTimersByTime(1500);
  await sync.oublier(KEY);
  await wait(10_000);
  expect(kept.size).toBe(0);
});

test("what the phone kept is read with care", () => {
  const brouillon = form("Kalala");
  expect(lireGarde(brouillon)).toEqual({ brouillon, sync: { ...SYNC_VIERGE, aPousser: true } });
  expect(lireGarde({ brouillon, sync: { generation: ID, aPousser: false } })?.sync).toEqual(SYNC_VIERGE);
  expect([lireGarde("x"), lireGarde({ brouillon: 3 })]).toEqual([null, null]);
});
