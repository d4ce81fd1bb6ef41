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
  const after = Date.parse(at("07:59:59"));
  const pending = [{ id: "k", body: { body: "Livré à Goma" }, after }];
  const sending = [{ body: "Livré à Goma", photo: null, after }];
  const shown = threadItems({ messages: [aMessage(message)], pending, sending }, "kivu", String);
  expect(shown.filter(({ type }) => type === "pending").map(({ id }) => id)).toEqual(isShown ? ["q-k", "s-0"] : []);
});

test("what is still on the phone comes last, the message on its way at the very end", () => {
  const photo = { uri: "file:///a.jpg", name: "a.jpg", type: "image/jpeg" as const, width: 1, height: 1 };
  const pending = [
    { id: "k1", body: { body: "Un" } },
    { id: "k2", body: undefined, files: [{ ...photo, field: "file" }] },
  ];
  const items = threadItems(
    { messages: [aMessage({})], isWhole: true, pending, sending: [{ body: "Trois", photo }] },
    "kivu",
    String,
  );
  expect(items.map(({ id }) => id)).toEqual(["start", "day-2026-03-02", "m-1", "q-k1", "q-k2", "s-0"]);
  expect(items.slice(-2)).toMatchObject([
    { body: "", state: "queued", photos: [{ uri: photo.uri }] },
    { body: "Trois", state: "sending", photos: [{ uri: photo.uri }] },
  ]);
});
