import type { DiscussionMessage } from "@/contract/discussions";
import { threadItems } from "./threadItems";

const aMessage = (more: Partial<DiscussionMessage>): DiscussionMessage => ({
  id: 1,
  kind: "comment",
  body: "",
  authorName: "Fiston",
  authorPartnerId: 2,
  mine: false,
  date: "2026-03-02T08:00:00Z",
  attachments: [],
  ...more,
});
type Write = Parameters<typeof threadItems>[0]["pending"][number];
const aWrite = (more: Partial<Write>): Write => ({ id: "k", phase: "waiting", createdAt: 0, ...more });
const at = (time: string) => `2026-03-02T${time}Z`;

test.each<[string, Partial<DiscussionMessage>[], string[]]>([
  ["one person within 10 minutes", [{ date: at("08:00:00") }, { date: at("08:10:00") }], ["day", "author", "-"]],
  ["a moment later", [{ date: at("08:00:00") }, { date: at("08:10:01") }], ["day", "author", "author"]],
  ["two people", [{}, { authorPartnerId: 3 }], ["day", "author", "author"]],
  ["the system between", [{}, { kind: "notification" }, {}], ["day", "author", "-", "author"]],
  // Midnight is the space's, an hour before that of the instants.
  ["two days", [{ date: at("22:59:00") }, { date: at("23:01:00") }], ["day", "author", "day", "author"]],
])("groups: %s", (_, given, expected) => {
  const messages = given.map((message, index) => aMessage({ id: index + 1, ...message }));
  const items = threadItems({ messages, pending: [] }, "kivu", String);
  expect(items.map((item) => (item.type === "message" ? (item.showAuthor ? "author" : "-") : item.type))).toEqual(
    expected,
  );
});

test.each<[string, Partial<DiscussionMessage>, boolean]>([
  ["the same words, later", { mine: true, body: "Livré\nà Goma" }, false],
  ["the same words, from before", { mine: true, body: "Livré à Goma", date: at("07:59:59") }, true],
  ["the same words of somebody else", { body: "Livré à Goma" }, true],
  ["other words", { mine: true, body: "Livré" }, true],
])("a message whose answer is awaited, in a thread that has %s: whether it shows", (_, message, isShown) => {
  const pending = [aWrite({ body: { body: "Livré à Goma" }, after: Date.parse(at("07:59:59")) })];
  const shown = threadItems({ messages: [aMessage(message)], pending }, "kivu", String);
  expect(shown.some(({ type }) => type === "pending")).toBe(isShown);
});

test("what the thread doesn't hold yet comes last, as it is on its way", () => {
  const photo = { uri: "file:///a.jpg", name: "a.jpg", type: "image/jpeg" as const, field: "file" };
  const pending = [
    aWrite({ id: "k1", body: { body: "Un" }, made: 1 }), // its answer stands in the thread
    aWrite({ id: "k2", files: [photo], phase: "sent" }),
    aWrite({ id: "k3", body: { body: "Trois" }, phase: "leaving" }),
  ];
  const items = threadItems({ messages: [aMessage({})], isWhole: true, pending }, "kivu", String);
  expect(items.map(({ id }) => id)).toEqual(["start", "day-2026-03-02", "m-1", "q-k2", "q-k3"]);
  expect(items.slice(-2)).toMatchObject([
    { body: "", phase: "sent", photos: [{ uri: photo.uri }] },
    { body: "Trois", phase: "leaving" },
  ]);
});
