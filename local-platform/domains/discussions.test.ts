import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { controlsOf, signIn } from "../client";
import { startPlatform } from "../server";

let app: Awaited<ReturnType<typeof startPlatform>>;
let gerant: Awaited<ReturnType<typeof signIn>>;
let caissier: typeof gerant;
before(async () => {
  app = await startPlatform(0);
  await controlsOf(app.origin).reset();
  gerant = await signIn(app.origin, "gerant");
  caissier = await signIn(app.origin, "caissier");
});
after(() => app.close());

type Channel = { id: number; kind: string; name: string; unread: number };
const channelsOf = async (who: typeof gerant): Promise<Channel[]> => (await who("GET", "discussions/channels")).body;
const unreadOf = async (who: typeof gerant) => (await who("GET", "badges")).body.chats.unread;

test("a message is unread for the other until they saw it, and the badge follows", async () => {
  const [{ partnerId, name }] = (await gerant("GET", "discussions/people?q=fiston")).body;
  const { id } = (await gerant("POST", "discussions/chats", { partnerId })).body;
  assert.equal((await gerant("POST", "discussions/chats", { partnerId })).body.id, id, "one conversation for two");
  assert.equal((await channelsOf(gerant)).find((one) => one.id === id)?.name, name);

  const before = await unreadOf(caissier);
  const { body: sent } = await gerant("POST", `discussions/channels/${id}/messages`, { body: " Bonjour " });
  assert.deepEqual([sent.body, sent.mine], ["Bonjour", true]);
  assert.equal(await unreadOf(caissier), before + 1);
  await caissier("POST", `discussions/channels/${id}/seen`, { messageId: sent.id });
  const unread = (await channelsOf(caissier)).reduce((sum, one) => sum + one.unread, 0);
  assert.equal(await unreadOf(caissier), unread);
  assert.equal((await channelsOf(caissier)).find((one) => one.id === id)?.unread, 0);
  assert.equal(
    (await gerant("POST", `discussions/channels/${id}/messages`, { body: "  " })).body.code,
    "message_empty",
  );
});

test("a thread comes whole, page by page", async () => {
  const general = (await channelsOf(gerant)).find(({ name }) => name === "Général")!;
  const ids: number[] = [];
  let hasMore = true;
  while (hasMore) {
    const query = ids.length ? `?before=${ids.at(-1)}` : "";
    const { body } = await gerant("GET", `discussions/channels/${general.id}/messages${query}`);
    ids.push(...body.messages.map(({ id }: { id: number }) => id));
    hasMore = body.hasMore;
  }
  assert.equal(ids.length, 113);
  assert.deepEqual(
    ids,
    [...new Set(ids)].sort((a, b) => b - a),
  );
});

test("nobody reads a conversation that isn't theirs", async () => {
  const all = await channelsOf(gerant);
  const closed = all.find(({ kind, name }) => kind === "chat" && name === "Honorine Tshibangu")!;
  for (const path of ["messages", "seen"]) {
    const method = path === "seen" ? "POST" : "GET";
    const body = path === "seen" ? { messageId: 1 } : undefined;
    assert.equal((await caissier(method, `discussions/channels/${closed.id}/${path}`, body)).status, 404);
  }
  const { messages } = (await gerant("GET", `discussions/channels/${closed.id}/messages`)).body;
  const photo = messages.flatMap(({ attachments }: { attachments: { id: number }[] }) => attachments)[0];
  assert.equal((await caissier("GET", `discussions/attachments/${photo.id}`)).status, 404);
});
