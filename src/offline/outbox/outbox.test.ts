import { ApiError } from "@/core/apiError";
import { KEPT_MAX_AGE, moneyOnItsWay, moneyOnPhone, REPLAY_MAX_AGE } from "./records";
import { aNote, aPhone } from "./testing/aPhone";

const DAY = 86_400_000;
const START = 1_800_000_000_000; // the phone's time when a test begins
const request = { method: "POST", path: "/note", body: { text: "a" } };
const refusal = new ApiError(422, "validation_failed", "Montant trop grand");
const busy = new ApiError(500, "error");
const photo = (name: string) => ({ uri: `camera/${name}`, name, type: "image/jpeg" });

test("photos are copied when a write is queued, and go with it once the platform has it", async () => {
  const { enqueue, phone, files, time, resumeOutbox, sent } = await aPhone();
  phone.online = false;
  files.set("camera/a", "first").set("camera/b: 1/2?.jpg", "second");
  const { id } = await enqueue({ request: { ...request, files: [photo("a"), photo("b: 1/2?.jpg")] }, label: "Reçu" });
  expect([...files.keys()].slice(2)).toEqual([`outbox/${id}/0-a`, `outbox/${id}/1-b- 1-2-.jpg`]);

  files.delete("camera/a"); // phones clear it
  phone.online = true;
  resumeOutbox();
  await time.pass(0);
  expect(sent).toMatchObject([{ key: id, body: { text: "a", files: ["first", "second"] } }]);
  expect([...files.keys()]).toEqual(["camera/b: 1/2?.jpg"]);
});

test("a write whose photo is gone stops at once, and holds up nothing behind it", async () => {
  const { enqueue, phone, snapshot, time, resumeOutbox, sent } = await aPhone();
  phone.online = false;
  await enqueue({ request: { ...request, files: [photo("a")] }, label: "Reçu" });
  await enqueue({ request, label: "Vente", kind: "caisse_sale" });
  phone.online = true;
  resumeOutbox();
  await time.pass(0);
  expect(snapshot.get().failed).toMatchObject([{ label: "Reçu", lastError: { code: "file_missing" } }]);
  expect(sent).toHaveLength(1);
});

test("what waited or was on its way in records whose text is damaged is named as unconfirmed, and the next write leaves", async () => {
  const before = await aPhone();
  await before.beginDirect({ id: "sale", mode: "online", request, label: "Vente · 9,70 $" });
  before.phone.online = false;
  await before.enqueue({ request, label: "Vente · 15,30 $", kind: "caisse_sale" });
  const { id } = await before.enqueue({ request, label: "Note" });
  await before.beginDirect({ id, mode: "queue", request, label: "Note" }); // for a moment it is in both
  const damaged = (key: string) => ({ [key]: JSON.stringify(before.stored(key)).slice(0, -20) });
  const { enqueue, snapshot, sent, stored, time } = await aPhone({
    ...damaged("tembra.outbox.ana"),
    ...damaged("tembra.outboxDirect.ana"),
  });
  const { failed } = snapshot.get();
  expect(failed.map(({ label, lastError }) => [label, lastError?.code])).toEqual([
    ["Vente · 15,30 $", "idempotency_write_unknown"],
    ["Note", "idempotency_write_unknown"],
    ["Vente · 9,70 $", "idempotency_write_unknown"],
  ]);
  expect(stored("tembra.outbox.ana").failed).toEqual(failed);
  await enqueue({ request, label: "Contact" });
  await time.pass(0);
  expect(sent).toHaveLength(1);
});

test("a sale doesn't wait for a time that was noted before the phone's clock was set back", async () => {
  const sale = aNote({ kind: "caisse_sale", attempts: 1, nextAttemptAt: START + DAY });
  const { sent, time } = await aPhone({ "tembra.outbox.ana": { pending: [sale], failed: [], lastSyncAt: null } });
  await time.pass(0);
  expect(sent).toHaveLength(1);
});

test.each([
  ["years back", -5000 * DAY],
  ["right", 0],
])("what was tried without an answer while the clock was %s leaves once it is right, for six days", async (_, off) => {
  const { api, offlineWrite, phone, snapshot, time, resumeOutbox } = await aPhone();
  const waiting = () => snapshot.get().pending.map(({ label }) => label);
  api.mockRejectedValue(new ApiError(0, "network")); // no certificate counts then
  phone.clock = off;
  await offlineWrite(request, { label: "Note" });
  phone.online = false;
  await time.pass(5 * DAY);
  Object.assign(phone, { clock: 0, online: true });
  resumeOutbox();
  await time.pass(0);
  expect(waiting()).toEqual(["Note"]);
  await time.pass(2 * DAY);
  expect(snapshot.get()).toMatchObject({ pending: [], failed: [{ lastError: { code: "idempotency_write_unknown" } }] });
});

test("a photo whose write the phone can't keep is deleted again", async () => {
  const { enqueue, phone, files } = await aPhone();
  files.set("camera/a", "first");
  phone.refuses = true;
  const queued = enqueue({ request: { ...request, files: [photo("a")] }, label: "Reçu" });
  await expect(queued).rejects.toMatchObject({ code: "outbox_not_saved" });
  expect([...files.keys()]).toEqual(["camera/a"]);
});

test("whoever shows a write hears once how it ended: cancelled, refused or applied", async () => {
  const { enqueue, phone, cancelPending, whenOver, wasCancelled, api, time, resumeOutbox } = await aPhone();
  phone.online = false;
  const told: string[] = [];
  const ids: string[] = [];
  for (const label of ["first", "second", "third"]) {
    const { id } = await enqueue({ request, label });
    ids.push(id);
    whenOver(id, (isApplied) => told.push(`${label} ${isApplied}`));
  }
  expect([cancelPending(ids[0]!), cancelPending(ids[0]!)]).toEqual([true, false]);
  expect(told).toEqual(["first false"]);
  expect([wasCancelled(ids[0]!), wasCancelled(ids[1]!)]).toEqual([true, false]);
  api.mockRejectedValueOnce(refusal);
  phone.online = true;
  resumeOutbox();
  await time.pass(0);
  expect(told).toEqual(["first false", "second false", "third true"]);
});

test("a photo stays until the phone has noted that its write is gone; what it refuses is tried again", async () => {
  const { enqueue, phone, files, cancelPending, time, stored } = await aPhone();
  phone.online = false;
  files.set("camera/a", "first");
  const { id } = await enqueue({ request: { ...request, files: [photo("a")] }, label: "Reçu" });
  phone.refuses = true;
  expect(cancelPending(id)).toBe(true);
  await time.pass(20_000);
  expect([files.size, stored("tembra.outbox.ana").pending.length]).toEqual([2, 1]);
  phone.refuses = false;
  await time.pass(5000);
  expect([files.size, stored("tembra.outbox.ana").pending.length]).toEqual([1, 0]);
});

test("a refused write waits for its person, who sends it again or drops it; money can't be dropped", async () => {
  const { enqueue, api, snapshot, time, stale, stored, ...outbox } = await aPhone();
  api.mockRejectedValue(refusal);
  const note = await enqueue({ request, label: "Note", invalidate: [["notes"]] });
  const sale = await enqueue({ request, label: "Vente", kind: "caisse_sale" });
  await time.pass(0);
  expect(stored("tembra.outbox.ana")).toMatchObject({
    pending: [],
    failed: [{ id: note.id, serverFailures: 1, attempts: 0, lastError: { status: 422 } }, { id: sale.id }],
  });
  expect(stale).toEqual([["notes"]]);

  expect([outbox.dismissFailed(sale.id), outbox.dismissFailed("other")]).toEqual([false, false]);
  outbox.clearFailed();
  expect(snapshot.get().failed).toMatchObject([{ id: sale.id }]);

  api.mockReset();
  outbox.retryFailed(sale.id);
  await time.pass(0);
  expect(snapshot.get()).toMatchObject({ pending: [], failed: [], lastSyncAt: time.now() });
  expect(outbox.wasSentLocked(sale.id)).toBe(true);
});

test("what the space has taken is remembered through a restart, the last hundred of it, until the session ends", async () => {
  const { enqueue, api, phone, time, snapshot, stored, endSession, ...outbox } = await aPhone();
  phone.online = false;
  api.mockImplementation(async ({ key }) => {
    if (key === "refused") throw refusal;
    throw new ApiError(409, "idempotency_write_done"); // its first answer was lost
  });
  for (const id of ["first", "refused", "cancelled"]) await enqueue({ id, request, label: "Note" });
  await enqueue({ id: "sale", request, label: "Vente", kind: "caisse_sale" });
  outbox.cancelPending("cancelled");
  phone.online = true;
  outbox.resumeOutbox();
  await time.pass(0);
  const delivered = () => snapshot.get().delivered.map(({ id }) => id);
  expect(delivered()).toEqual(["first"]);
  outbox.detachOutbox();
  await outbox.attachOutbox("ana");
  expect(delivered()).toEqual(["first"]);
  for (let sent = 1; sent <= 100; sent++) await enqueue({ id: `${sent}`, request, label: "Note" });
  await time.pass(0);
  expect([delivered().length, delivered()[0]]).toEqual([100, "1"]);
  phone.session = null;
  await endSession({ principal: null, principalKey: "ana", reason: "server", sessionKind: "account" });
  expect(stored("tembra.outboxDelivered.ana")).toBeNull();
});

test("a write whose fate nobody knows isn't sent again", async () => {
  const { api, enqueue, time, retryFailed, snapshot } = await aPhone();
  api.mockRejectedValue(new ApiError(409, "idempotency_write_unknown"));
  const { id } = await enqueue({ request, label: "Note" });
  await time.pass(0);
  retryFailed(id);
  expect(snapshot.get()).toMatchObject({ pending: [], failed: [{ id }] });
});

test("the first write in the queue holds up the others, until its wait or the return of the network", async () => {
  const { api, enqueue, phone, time, sent, resumeOutbox, cancelPending, snapshot, stale } = await aPhone();
  api.mockRejectedValueOnce(busy).mockRejectedValueOnce(busy);
  phone.online = false;
  const first = await enqueue({ id: "1", request, label: "1" });
  await enqueue({ id: "2", request, label: "2" });
  await enqueue({ id: "3", request, label: "3", invalidate: [["3"]] });
  phone.online = true;
  resumeOutbox();
  expect(cancelPending(first.id)).toBe(false); // it is leaving
  await time.pass(1999);
  expect(sent.map(({ key }) => key)).toEqual(["1"]);
  await time.pass(1);
  expect(sent.map(({ key }) => key)).toEqual(["1", "1"]);
  expect([cancelPending("1"), cancelPending("3")]).toEqual([false, true]);
  expect(stale).toEqual([["3"]]);
  resumeOutbox();
  await time.pass(0);
  expect(sent.map(({ key }) => key)).toEqual(["1", "1", "1", "2"]);
  expect(snapshot.get()).toMatchObject({ pending: [], failed: [], flushing: false });
});

test("a sale of a suspended space holds up no other space; within each, the order stays", async () => {
  const { api, enqueue, offlineWrite, time, sent, snapshot } = await aPhone();
  api.mockImplementation(async ({ path }) => {
    if (path.includes("/lac/")) throw new ApiError(403, "space_not_open");
    return {};
  });
  const at = (space: string) => ({ ...request, path: `/erp/${space}/notes` });
  await enqueue({ id: "sale", request: at("lac"), label: "Vente", kind: "caisse_sale" });
  await time.pass(0);
  expect((await offlineWrite(at("lac"), { label: "Note" })).status).toBe("queued");
  expect((await offlineWrite(at("kivu"), { label: "Note" })).status).toBe("sent");
  await enqueue({ id: "a", request: at("kivu"), label: "Note" });
  await enqueue({ id: "b", request: at("kivu"), label: "Note" });
  await time.pass(0);
  expect(sent.map(({ key }) => key)).toEqual(["sale", "key2", "a", "b"]);
  expect(snapshot.get()).toMatchObject({ pending: [{ id: "sale" }, { label: "Note" }], flushing: false });
});

test("an empty answer doesn't mean that money was booked: it goes again under its key", async () => {
  const { api, enqueue, onlineWrite, newKeys, time, sent, snapshot, claimDirectOutcome, directOf } = await aPhone();
  api.mockResolvedValueOnce(null).mockResolvedValueOnce(null).mockResolvedValueOnce(null);
  await enqueue({ id: "note", request, label: "Note" });
  await enqueue({ id: "sale", request, label: "Vente", kind: "caisse_sale" });
  await time.pass(0);
  expect(snapshot.get()).toMatchObject({ pending: [{ id: "sale" }], failed: [] });

  const charge = onlineWrite({ ...request, isMoney: true }, newKeys(), { journal: { label: "", scope: "cart" } });
  await expect(charge).rejects.toMatchObject({ status: 0, code: "network" });
  await time.pass(2000);
  expect(sent.map(({ key }) => key)).toEqual(["note", "sale", "key1", "key1", "sale"]);
  expect(claimDirectOutcome(directOf("cart")!.id)?.outcome).toMatchObject({ status: "sent", data: {} });
  expect(snapshot.get().pending).toEqual([]);
});

test("after six days a write that may have arrived isn't sent again; money is, dated at its departure", async () => {
  const old = { maybeSent: true, firstTriedAt: START - REPLAY_MAX_AGE - 60_000 } as const;
  const sale = aNote({ ...old, id: "sale", kind: "caisse_sale", body: { sentAt: "long ago" } });
  const queue = { pending: [aNote(old), aNote({ id: "new" }), sale], failed: [], lastSyncAt: null };
  const { sent, snapshot } = await aPhone({ "tembra.outbox.ana": queue });
  expect(sent).toMatchObject([{ key: "new" }, { key: "sale", body: { sentAt: new Date(START).toISOString() } }]);
  expect(snapshot.get().failed).toMatchObject([{ id: "note", lastError: { code: "idempotency_write_unknown" } }]);
});

test("records of earlier versions are read: a bare time of keeping, an entry without counts, old marks", async () => {
  const queue = (id: string, kind?: "caisse_sale") => ({ pending: [aNote({ id, kind })], failed: [], lastSyncAt: 5 });
  const entry = { id: "cut", mode: "queue", request, label: "Coupé", invalidate: [], startedAt: START - DAY };
  const error = { status: 409, code: "idempotency_write_unknown", message: "" };
  const sale = { ...entry, mode: "online", scope: "caisse:1", outcome: { status: "failed", at: 0, error } };
  const { snapshot, stored, sent, wasSentLocked, pruneKeptOutboxes } = await aPhone({
    "tembra.outboxKept": {
      bob: START - KEPT_MAX_AGE - DAY,
      cas: { at: START - KEPT_MAX_AGE - DAY, identity: null },
      dan: START - DAY,
      eli: { at: START - KEPT_MAX_AGE - DAY, identity: null },
    },
    "tembra.outbox.bob": queue("b"),
    "tembra.outbox.cas": queue("c", "caisse_sale"),
    "tembra.outbox.dan": queue("d"),
    "tembra.outboxDirect.eli": [sale],
    "tembra.outbox.ana": queue("waiting"),
    "tembra.outboxDirect.ana": [entry],
    "tembra.outboxSent.ana": { old: START - 8 * DAY, recent: START - DAY },
  });
  expect(sent.map(({ key }) => key)).toEqual(["cut", "waiting"]); // what the app's end cut off goes first
  expect(snapshot.get()).toMatchObject({ ready: true, pending: [], failed: [], inflight: [] });
  expect([wasSentLocked("old"), wasSentLocked("recent")]).toEqual([false, true]);
  await pruneKeptOutboxes();
  expect(Object.keys(stored("tembra.outboxKept"))).toEqual(["cas", "dan", "eli", "ana"]);
  expect(stored("tembra.outboxDirect.eli")).toEqual([sale]); // nobody knows what became of it
  expect(stored("tembra.outbox.bob")).toBeNull();
});

test("a sale is queued only once the phone has noted that its refused charge is over", async () => {
  const { api, phone, onlineWrite, newKeys, enqueue, stored } = await aPhone();
  api.mockImplementation(async () => {
    phone.refuses = true;
    throw new ApiError(403, "space_not_open");
  });
  const charge = onlineWrite(request, newKeys(), { journal: { label: "Vente", scope: "caisse:1" } });
  await expect(charge).rejects.toMatchObject({ code: "space_not_open" });
  expect(stored("tembra.outboxDirect.ana")).toHaveLength(1); // a new start would charge it again
  Object.assign(phone, { refuses: false, online: false });
  await enqueue({ request, label: "Vente", kind: "caisse_sale" });
  expect(stored("tembra.outboxDirect.ana")).toEqual([]);
});

test("a sale that the space refused stays on the phone, and nobody is promised that it leaves", async () => {
  const { api, phone, newKeys, onlineWrite, time, snapshot, endSession, notice, stored } = await aPhone();
  api.mockRejectedValueOnce(new ApiError(0, "network")).mockRejectedValue(new ApiError(422, "caisse_session_closed"));
  const journal = { label: "Vente · 3 $", scope: "caisse:1" };
  await expect(onlineWrite(request, newKeys(), { journal })).rejects.toMatchObject({ code: "network" });
  expect(moneyOnItsWay(snapshot.get())).toBe(1);
  await time.pass(2000);
  expect([moneyOnItsWay(snapshot.get()), moneyOnPhone(snapshot.get())]).toEqual([0, 0]);
  phone.session = null;
  await endSession({ principalKey: "ana", principal: null, reason: "user", sessionKind: "space_user" });
  const refused = [{ label: "Vente · 3 $", error: { code: "caisse_session_closed" } }];
  expect(notice()).toMatchObject({ count: 0, labels: [], refused });
  expect(stored("tembra.outboxDirect.ana")).toHaveLength(1);
});

test("a refused sale is still to be reviewed when the phone's clock, long slow, is set right", async () => {
  const error = { status: 422, code: "caisse_session_closed", message: "" };
  const outcome = { status: "failed", at: START - 30 * DAY, error };
  const about = { id: "sale", mode: "online", request, label: "Vente", invalidate: [], scope: "caisse:1" };
  const sale = { ...about, startedAt: START - 30 * DAY, outcome };
  const { snapshot } = await aPhone({ "tembra.outboxDirect.ana": [sale] });
  expect(snapshot.get().inflight).toEqual([sale]);
});

test("the outcome of a sale that nobody waited for is handed out once, and again after a new start", async () => {
  const { api, phone, newKeys, onlineWrite, time, snapshot, claimDirectOutcome, directOf, ...outbox } = await aPhone();
  api.mockRejectedValueOnce(new ApiError(0, "network")).mockResolvedValue({ order: 7 });
  const journal = { label: "Vente", scope: "caisse:1" };
  await expect(onlineWrite(request, newKeys(), { journal })).rejects.toMatchObject({ code: "network" });
  await time.pass(0);
  const { id } = directOf("caisse:1")!;
  expect(claimDirectOutcome(id)?.outcome).toMatchObject({ status: "sent", data: { order: 7 } });
  expect(claimDirectOutcome(id)).toBeNull();
  outbox.detachOutbox();
  await outbox.attachOutbox("ana");
  expect(claimDirectOutcome(id)).not.toBeNull();
  await outbox.endDirect(id);
  expect(snapshot.get().inflight).toEqual([]);
});

test.each<[string, (phone: { session: unknown }) => Promise<never>]>([
  ["without an answer", () => new Promise(() => {})],
  [
    "and whose refusal ends it",
    async (phone) => {
      phone.session = null;
      throw new ApiError(401, "session_revoked");
    },
  ],
])("a write on its way when the session ends, %s, is told of, and leaves in the next one", async (_, answer) => {
  const { api, phone, offlineWrite, endSession, notice, attachOutbox, cancelPending, time, sent, ...outbox } =
    await aPhone();
  api.mockImplementationOnce(() => answer(phone));
  void offlineWrite(request, { label: "Nouveau contact" }).catch(() => {});
  await time.pass(0);
  expect(outbox.countDirect()).toBe(1); // a sign-out names it
  phone.session = null;
  await endSession({ principal: null, principalKey: "ana", reason: "server", sessionKind: "account" });
  expect(notice()).toMatchObject({ count: 1, labels: ["Nouveau contact"] });

  Object.assign(phone, { session: { key: "ana" }, online: false });
  await attachOutbox("ana");
  expect(cancelPending(sent[0]!.key!)).toBe(false); // the space may have it
  phone.online = true;
  outbox.resumeOutbox();
  await time.pass(0);
  expect(sent.map(({ key }) => key)).toEqual(["key1", "key1"]);
});

test.each([
  ["beside a sale", [aNote(), aNote({ id: "sale", kind: "caisse_sale" })]],
  ["alone", [aNote()]],
])("what was left %s leaves in the person's next session under another key", async (_, pending) => {
  const cutOff = { id: "cut", mode: "queue", request, label: "Coupé", invalidate: [], startedAt: START };
  const { sent, stored } = await aPhone({
    "tembra.outboxDelivered.former": [aNote({ id: "earlier" })],
    "tembra.outboxKept": { former: { at: START, identity: "ana" } },
    "tembra.outbox.former": { pending, failed: [], lastSyncAt: 5 },
    "tembra.outboxDirect.former": [cutOff],
  });
  expect(sent.map(({ key }) => key)).toEqual(["cut", ...pending.map(({ id }) => id)]);
  expect([stored("tembra.outbox.former"), stored("tembra.outboxDelivered.former")]).toEqual([null, null]);
  expect(Object.keys(stored("tembra.outboxKept"))).toEqual(["ana"]);
});

test.each([
  ["saw both", [null, "ana"]],
  ["never saw them apart", ["ana"]],
])("a sale leaves once when its person quickly signs out and in again, and the screens %s", async (_, shown) => {
  const { api, phone, enqueue, followSession, resumeOutbox, sent, time } = await aPhone();
  api.mockReturnValue(new Promise(() => {}));
  phone.online = false;
  await enqueue({ request, label: "Vente", kind: "caisse_sale" });
  Object.assign(phone, { session: { key: "ana" }, online: true });
  resumeOutbox(); // the screens don't know of the new session yet
  await time.pass(0);
  for (const key of shown) followSession(key, null);
  await time.pass(0);
  expect(sent).toHaveLength(1);
});

test("a refusal that was told is over, though the phone wouldn't forget the write before the session ended", async () => {
  const { api, phone, offlineWrite, endSession, attachOutbox, notice, sent, time } = await aPhone();
  api.mockImplementationOnce(async () => {
    phone.refuses = true;
    throw refusal;
  });
  await expect(offlineWrite(request, { label: "Note" })).rejects.toBe(refusal);
  phone.session = null;
  await endSession({ principal: null, principalKey: "ana", reason: "server", sessionKind: "space_user" });
  expect(notice()).toBeNull();
  Object.assign(phone, { session: { key: "ana" }, refuses: false });
  await attachOutbox("ana");
  await time.pass(0);
  expect(sent).toHaveLength(1);
});

test("what a sign-out erases doesn't come back from where the phone refused to take it out earlier", async () => {
  const queue = { pending: [aNote()], failed: [], lastSyncAt: null };
  const bob = { at: START, identity: "bob" };
  const { endSession, stored } = await aPhone({
    "tembra.outboxKept": { former: bob, bob },
    "tembra.outbox.former": queue,
    "tembra.outbox.bob": queue,
  });
  await endSession({ principal: null, principalKey: "bob", reason: "user", sessionKind: "space_user" });
  expect([stored("tembra.outbox.bob"), stored("tembra.outbox.former")]).toEqual([null, null]);
});

test.each([
  ["server", "space_user", true],
  ["server", "account", true],
  ["user", "account", false],
] as const)(
  "seven notes wait when the %s ends a session (%s): kept and told, %s",
  async (reason, sessionKind, isKept) => {
    const { phone, enqueue, endSession, acknowledgeSessionEnd, notice, stored } = await aPhone();
    phone.online = false;
    for (const label of "1234567") await enqueue({ request, label });
    phone.session = null;
    await endSession({ principal: null, principalKey: "ana", reason, sessionKind });
    if (isKept) expect(notice()).toMatchObject({ key: "ana", count: 7, labels: ["1", "2", "3", "4", "5"] });
    else expect(notice()).toBeNull();
    await acknowledgeSessionEnd();
    expect(notice()).toBeNull();
    expect(stored("tembra.outbox.ana")?.pending.length).toBe(isKept ? 7 : undefined);
  },
);
