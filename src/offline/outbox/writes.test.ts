import { ApiError } from "@/core/apiError";
import { canCancel } from "./records";
import { aNote, aPhone } from "./testing/aPhone";

const request = { method: "POST", path: "/note", body: { text: "a" } };
const silence = new ApiError(0, "network");

type Heard = { status?: string; code?: string };
const heard = (result: Promise<Heard>) =>
  result.then(
    ({ status }) => status,
    ({ code }: Heard) => code,
  );

const answers = {
  applied: null,
  "applied before": new ApiError(409, "idempotency_write_done"),
  refused: new ApiError(422, "validation_failed"),
  "an unknown fate": new ApiError(409, "idempotency_write_unknown"),
  "an expired token": new ApiError(401, "token_expired"),
  silence,
};
type Answer = keyof typeof answers;

test.each<[Answer, string]>([
  ["applied", "sent"],
  ["applied before", "saved"],
  ["refused", "validation_failed"],
  ["an unknown fate", "idempotency_write_unknown"],
  ["an expired token", "token_expired"],
  ["silence", "queued"],
])("a write that may wait, answered with %s: %s", async (answer, expected) => {
  const { api, offlineWrite, snapshot, time, stored } = await aPhone();
  if (answers[answer]) api.mockRejectedValue(answers[answer]);
  expect(await heard(offlineWrite(request, { label: "Note" }))).toBe(expected);
  expect(snapshot.get().pending).toHaveLength(expected === "queued" ? 1 : 0);
  await time.pass(0);
  expect(stored("tembra.outboxDirect.ana")).toEqual([]);
});

test.each<[Answer, string, "stays" | "goes"]>([
  ["applied", "sent", "stays"], // until its cart is stored closed
  ["applied before", "saved", "stays"],
  ["refused", "validation_failed", "goes"],
  ["an unknown fate", "idempotency_write_unknown", "stays"],
  ["silence", "network", "stays"],
])("a sale charged online, answered with %s: %s, and its note %s", async (answer, expected, note) => {
  const { api, onlineWrite, newKeys, directOf } = await aPhone();
  if (answers[answer]) api.mockRejectedValue(answers[answer]);
  const journal = { label: "Vente", scope: "caisse:1" };
  expect(await heard(onlineWrite(request, newKeys(), { journal }))).toBe(expected);
  expect(directOf("caisse:1") ? "stays" : "goes").toBe(note);
});

test("a write joins the queue behind what waits, also right after a sign-in, and can be cancelled there", async () => {
  const { api, offlineWrite, detachOutbox, attachOutbox, snapshot } = await aPhone({
    "tembra.outbox.ana": { pending: [aNote({ nextAttemptAt: 1_800_000_060_000 })], failed: [], lastSyncAt: null },
  });
  api.mockRejectedValue(silence);
  detachOutbox();
  void attachOutbox("ana"); // what waits isn't read yet
  const result = await offlineWrite(request, { label: "Deuxième" });
  expect(result).toMatchObject({ status: "queued", item: { label: "Deuxième" } });
  expect(snapshot.get().pending.map(({ label }) => label)).toEqual(["Note", "Deuxième"]);
  expect(canCancel(snapshot.get().pending[1]!)).toBe(true);
});

test("what needs the network fails at once without it, and leaves nothing", async () => {
  const { phone, offlineWrite, snapshot, sent } = await aPhone();
  phone.online = false;
  expect(await heard(offlineWrite(request, { label: "Note", requiresOnline: true }))).toBe("offline");
  expect([sent, snapshot.get().pending, snapshot.get().inflight]).toEqual([[], [], []]);
});

test("a second tap sends nothing, and hears what the first does", async () => {
  const { api, offlineWrite, newKeys } = await aPhone();
  api.mockRejectedValueOnce(answers.refused);
  const keys = newKeys();
  const tap = () => heard(offlineWrite(request, { label: "Note", keys }));
  expect(await Promise.all([tap(), tap()])).toEqual(["validation_failed", "validation_failed"]);
  expect(await tap()).toBe("sent");
});

test("pressed again when the answer has hung for long, a write leaves again, as the same one", async () => {
  const { api, offlineWrite, newKeys, time, sent } = await aPhone();
  api.mockReturnValueOnce(new Promise(() => {}));
  const keys = newKeys();
  void offlineWrite(request, { label: "Note", keys });
  await time.pass(5000);
  expect(await heard(offlineWrite(request, { label: "Note", keys }))).toBe("sent");
  expect(new Set(sent.map(({ key }) => key)).size).toBe(1);
});

test("pressed again without a network while its first send hangs, a write can't be cancelled: the space may have it", async () => {
  const { api, phone, offlineWrite, newKeys, time, snapshot } = await aPhone();
  api.mockReturnValueOnce(new Promise(() => {}));
  const keys = newKeys();
  void offlineWrite(request, { label: "Note", keys });
  await time.pass(5000);
  phone.online = false;
  expect(await heard(offlineWrite(request, { label: "Note", keys }))).toBe("queued");
  expect(snapshot.get().pending.map(canCancel)).toEqual([false]);
});

test("a write that perhaps arrived and can't be kept is never called unsent", async () => {
  const { api, phone, offlineWrite } = await aPhone();
  api.mockImplementation(async () => {
    phone.refuses = true;
    throw silence;
  });
  expect(await heard(offlineWrite(request, { label: "Note" }))).toBe("idempotency_write_unknown");
  expect(await heard(offlineWrite(request, { label: "Note" }))).toBe("idempotency_write_unknown");
});

test("two counts of which the second waits for the first to be answered are both sent at the next start, in their order", async () => {
  const { api, noteWrite, offlineWrite, newKeys, detachOutbox, attachOutbox, time, sent, snapshot } = await aPhone();
  api.mockImplementationOnce(() => new Promise(() => {}));
  const noted = await noteWrite({ ...request, body: 301 }, { label: "301" });
  void offlineWrite({ ...request, body: 301 }, { label: "301", noted, keys: newKeys(noted!.id) });
  void noteWrite({ ...request, body: 302 }, { label: "302" });
  await time.pass(0);
  detachOutbox();
  await attachOutbox("ana");
  await time.pass(0);
  expect(sent.map(({ body }) => body)).toEqual([301, 301, 302]);
  expect(sent[1]!.key).toBe(sent[0]!.key);
  expect(snapshot.get().pending).toEqual([]);
});

test("nobody signed in: nothing can be kept", async () => {
  const { phone, offlineWrite } = await aPhone();
  phone.session = null;
  phone.online = false;
  expect(await heard(offlineWrite(request, { label: "Note" }))).toBe("offline_unavailable");
});

test("the late refusal of a sale doesn't hide that the outbox made it after a new sign-in", async () => {
  const { api, phone, time, onlineWrite, newKeys, detachOutbox, attachOutbox, directOf } = await aPhone();
  let refuse = () => {};
  api.mockReturnValueOnce(
    new Promise((_, reject) => {
      refuse = () => reject(new ApiError(403, "space_not_open"));
    }),
  );
  const charged = heard(onlineWrite(request, newKeys(), { journal: { label: "Vente", scope: "caisse:1" } }));
  await time.pass(0);
  detachOutbox();
  phone.session = { key: "ana" };
  await attachOutbox("ana");
  await time.pass(0);
  refuse();
  expect(await charged).toBe("space_not_open");
  expect(directOf("caisse:1")?.outcome).toMatchObject({ status: "sent" });
});

test.each<[Answer, string[]]>([
  ["applied", ["sent"]],
  ["applied before", ["sent"]],
  ["refused", []],
  ["silence", ["waiting"]],
])("a write answered with %s shows once, from the press on", async (answer, expected) => {
  const { api, offlineWrite, snapshot } = await aPhone();
  const shown = () => {
    const { outgoing, pending, delivered } = snapshot.get();
    return [...outgoing.map(() => "leaving"), ...pending.map(() => "waiting"), ...delivered.map(() => "sent")];
  };
  const seen: string[][] = [];
  api.mockImplementation(async () => {
    seen.push(shown());
    if (answers[answer]) throw answers[answer];
    return { id: 7 };
  });
  await heard(offlineWrite(request, { label: "Note" }));
  expect([seen[0], shown()]).toEqual([["leaving"], expected]);
  expect(snapshot.get().delivered.map(({ made }) => made)).toEqual(
    expected[0] === "sent" ? [answer === "applied" ? 7 : undefined] : [],
  );
});
