import type { ChatterPage } from "@/contract/chatter";
import type { Unread } from "@/erp/framework/writes/useWaiting";
import { type ChatterPlace, cut, pendingOf, waitingMessages, withActivity } from "./data";

const place: ChatterPlace = { space: "kivu", kind: "partner", id: 12 };
const base = "/erp/kivu/chatter/partner/12";
let made = 0;
const anItem = (path: string, body: unknown = {}, more: Partial<Unread> = {}): Unread => ({
  ...{ id: `w${++made}`, method: "POST", path, body, label: "", createdAt: made, invalidate: [] },
  ...{ attempts: 0, serverFailures: 0, nextAttemptAt: 0 },
  phase: "waiting",
  ...more,
});
const files = [{ uri: "file:///a", name: "Reçu.pdf", type: "application/pdf" }];

test("what waits for this record, and for no other", () => {
  const {
    notes,
    activities,
    files: attached,
  } = pendingOf(
    [
      anItem(`${base}/notes`, { body: "first" }),
      anItem(`${base}/notes`, { body: "second" }),
      anItem("/erp/kivu/chatter/partner/123/notes", { body: "another contact's" }),
      anItem("/erp/kivu/chatter/lead/12/notes", { body: "a lead's" }),
      anItem(`${base}/activities`, { typeId: 2, date: "2026-05-04" }),
      anItem("/erp/kivu/attachments", { resModel: "res.partner", resId: "12" }, { files }),
      anItem("/erp/kivu/attachments", { resModel: "crm.lead", resId: 12 }, { files }),
    ],
    place,
  );
  expect(notes.map(({ body }) => body)).toEqual(["second", "first"]);
  expect(activities.map(({ input }) => input)).toEqual([{ typeId: 2, date: "2026-05-04" }]);
  expect(attached.map(({ name, type }) => [name, type])).toEqual([["Reçu.pdf", "application/pdf"]]);
});

test("a note and an activity stand once, though their answers came before the record was read again", () => {
  const made = [anItem(`${base}/notes`, { body: "x" }, { made: 5 }), anItem(`${base}/activities`, {}, { made: 6 })];
  const page = (ids: object) => ({ messages: [], activities: [], ...ids }) as unknown as ChatterPage;
  const left = (ids: object) => {
    const { notes, activities } = pendingOf(made, place, page(ids));
    return [notes.length, activities.length];
  };
  expect([left({ messages: [{ id: 5 }] }), left({ activities: [{ id: 6 }] })]).toEqual([
    [0, 1],
    [1, 0],
  ]);
});

test("a note that waits bears its writer's name, if it is known", () => {
  const pending = pendingOf([anItem(`${base}/notes`, { body: "x" }, { createdAt: 1_760_000_000_000 })], place);
  expect(waitingMessages(pending, "Grâce")).toMatchObject([{ id: -1_760_000_000_000, author: { name: "Grâce" } }]);
  expect(waitingMessages(pending)).toMatchObject([{ author: null, date: "2025-10-09T08:53:20.000Z" }]);
});

test.each([
  ["line\n  breaks ", "line breaks"],
  ["a".repeat(60), "a".repeat(60)],
  ["a".repeat(80), `${"a".repeat(59)}…`],
])("%p in the outbox's lists", (text, expected) => expect(cut(text)).toBe(expected));

test("a planned activity takes its place by deadline, once", () => {
  const anActivity = (id: number, deadline: string) => ({ id, deadline, type: "Appel", kind: "call", canDone: true });
  const page = { activities: [anActivity(4, "2026-05-01"), anActivity(9, "2026-05-03")] } as ChatterPage;
  const ids = (...changes: [number, string][]) =>
    changes
      .reduce((held, [id, deadline]) => withActivity(held, anActivity(id, deadline)), page)
      .activities.map(({ id }) => id);
  expect(ids([10, "2026-05-01"], [3, "2026-05-03"])).toEqual([4, 10, 3, 9]);
  expect(ids([4, "2026-06-01"])).toEqual([9, 4]);
});
