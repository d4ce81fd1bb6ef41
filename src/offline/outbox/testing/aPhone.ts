import type { QueryKey } from "@tanstack/react-query";
import type { ApiOptions } from "@/core/api";
import { createLocalStore } from "@/core/createLocalStore";
import { createServerClock } from "@/core/createServerClock";
import { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import { createOutbox } from "@/offline/outbox/outbox";
import type { OutboxItem } from "@/offline/outbox/records";
import { createSend } from "@/offline/outbox/send";
import { createWrites } from "@/offline/outbox/writes";
import type { SessionEndNotice } from "@/offline/sessionEndNotice";
import { createTime } from "./time";

type Sent = { path: string; key: string | undefined; body: unknown };

export const aNote = (item: Partial<OutboxItem> = {}): OutboxItem => ({
  id: "note",
  method: "POST",
  path: "/note",
  label: "Note",
  createdAt: 0,
  attempts: 0,
  serverFailures: 0,
  nextAttemptAt: 0,
  invalidate: [["notes"]],
  ...item,
});

/** The outbox of Ana, signed in on a phone whose time, network and platform the test moves. `stored`: what the phone holds, a text as it stands. */
export async function aPhone(stored: Record<string, unknown> = {}) {
  jest.spyOn(console, "warn").mockImplementation(() => {}); // it tells of each refusal of the phone
  const time = createTime();
  const textOf = (value: unknown) => (typeof value === "string" ? value : JSON.stringify(value));
  const records = new Map(Object.entries(stored).map(([key, value]) => [key, textOf(value)]));
  const files = new Map<string, string>();
  const phone = { online: true, refuses: false, clock: 0, session: { key: "ana" } as { key: string } | null };
  const clock = { now: () => time.now() + phone.clock, after: time.after }; // `phone.clock`: by how much it is wrong
  const lastSeen = time.now();
  const { clockNow } = createServerClock({
    store: { getJSON: async () => lastSeen, setJSON: async () => {} },
    now: clock.now,
  });
  const sent: Sent[] = [];
  const stale: QueryKey[] = [];
  const api = jest.fn(async (_: Sent): Promise<unknown> => ({})); // what the platform answers
  let notice: SessionEndNotice | null = null;
  let ids = 0;
  const newId = () => `key${++ids}`;
  const session = () => phone.session;
  const refuse = () => {
    if (phone.refuses) throw new Error("disk full");
  };

  const sendRequest = createSend({
    api(path: string, { body, headers }: ApiOptions) {
      const request = { path, key: headers?.["Idempotency-Key"], body };
      sent.push(request);
      return api(request);
    },
    session,
    clockNow,
    exists: async (uri) => files.has(uri),
    formDataOf: async (given, fields) => ({ ...fields, files: given.map(({ uri }) => files.get(uri)) }),
  });
  const outbox = createOutbox({
    store: createLocalStore({
      get: async (key) => records.get(key) ?? null,
      async set(key, text) {
        refuse();
        records.set(key, text);
      },
      async remove(key) {
        refuse();
        records.delete(key);
      },
      removeByPrefix: async () => {},
    }),
    clock,
    clockNow,
    random: () => 0.5,
    newId,
    isOnline: () => phone.online,
    session,
    sendRequest,
    files: {
      uriOf: (path) => path,
      async copy(uri, path) {
        const content = files.get(uri);
        if (content === undefined) throw new Error("no such file");
        files.set(path, content);
      },
      async remove(folder) {
        for (const uri of [...files.keys()]) if (uri.startsWith(`${folder}/`)) files.delete(uri);
      },
    },
    invalidate: (keys) => void stale.push(...keys),
    notices: {
      load: async () => {},
      get: () => notice,
      async set(next) {
        notice = next;
      },
    },
    loadPrincipal: async () => null,
  });
  const newKeys = (key?: string) => new IntentKeyHolder(() => key ?? newId(), clock.now);
  const writes = createWrites({ outbox, sendRequest, session, isOnline: () => phone.online, newKeys, now: time.now });

  outbox.followSession("ana", null);
  await time.pass(0);
  return {
    ...outbox,
    ...writes,
    newKeys,
    phone,
    time,
    files,
    sent,
    stale,
    api,
    notice: () => notice,
    stored: (key: string) => JSON.parse(records.get(key) ?? "null"),
  };
}
