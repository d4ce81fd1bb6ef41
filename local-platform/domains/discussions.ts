// The space's chat: team channels, open to everybody, and conversations of two.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import {
  DISCUSSIONS_IMAGE_TYPES,
  type DiscussionChannel,
  type DiscussionMessage,
  discussionsChatSchema,
  discussionsMessagesQuerySchema,
  discussionsPostSchema,
  discussionsSeenSchema,
  type ThreadPage,
} from "../../src/contract/discussions";
import { erpListQuerySchema } from "../../src/contract/fields";
import { now } from "../clock";
import type { Domain } from "../domain";
import { latest, matching } from "../lists";
import type { Space } from "../people";
import { notFound, refuse } from "../refusals";
import { FileAnswer, get, post, type SpaceCall, type Upload } from "../routes";
import { type Row, table } from "../store";
import { ownPartnerId, PARTNERS, peopleOf } from "./agenda";

type Channel = Row & {
  name: string; // none: a conversation of two
  description: string | null;
  createdAt: string;
  members: Record<number, string>; // names by partner; of a conversation of two
  seen: Record<number, number>; // the last message that each partner has seen
};
type Message = Row & {
  channelId: number;
  kind: "comment" | "notification";
  body: string;
  authorId: number | null;
  authorName: string | null;
  date: string;
  fileIds: number[];
};
const channels = table<Channel>("discussion-channel");
const messages = table<Message>("discussion-message");
const files = table<Row & Upload & { channelId: number }>("discussion-file");

const PREVIEW = 120; // letters

const isOpenTo = ({ name, members }: Channel, me: number) => name !== "" || me in members;
const messagesOf = (space: Space, { id }: Channel) => messages(space).where(({ channelId }) => channelId === id);

/** One that the person isn't part of doesn't exist for them. */
function channelOf({ space, params }: SpaceCall, me: number, id = Number(params.id)): Channel {
  const channel = channels(space).get(id);
  return isOpenTo(channel, me) ? channel : notFound();
}

const isImage = ({ type }: Upload) => type.startsWith("image/");

function shown(space: Space, channel: Channel, me: number): DiscussionChannel {
  const { id, name, description, members, seen, createdAt } = channel;
  const all = messagesOf(space, channel);
  const last = all.filter(({ kind }) => kind === "comment").at(-1);
  const [, other = ""] = Object.entries(members).find(([partner]) => Number(partner) !== me) ?? [];
  return {
    id,
    kind: name ? "channel" : "chat",
    name: name || other,
    description,
    unread: all.filter(({ id: message, authorId }) => message > (seen[me] ?? 0) && authorId !== me).length,
    memberCount: name ? peopleOf(space).length : 2,
    lastActivityAt: all.at(-1)?.date ?? createdAt,
    lastMessage: last
      ? {
          authorName: last.authorName,
          mine: last.authorId === me,
          preview: last.body.replace(/\s+/g, " ").slice(0, PREVIEW) || null,
          hasAttachments: last.fileIds.length > 0,
          date: last.date,
        }
      : null,
  };
}

const messageOf = (space: Space, message: Message, me: number): DiscussionMessage => {
  const { id, kind, body, authorId, authorName, date, fileIds } = message;
  return {
    id,
    kind,
    body,
    authorName,
    authorPartnerId: authorId,
    mine: authorId === me,
    date,
    attachments: fileIds.map((file) => {
      const upload = files(space).get(file);
      return { id: file, name: upload.name, image: isImage(upload) };
    }),
  };
};

const channelsOf = (space: Space, me: number) =>
  channels(space)
    .where((channel) => isOpenTo(channel, me))
    .map((channel) => shown(space, channel, me))
    .sort(latest(({ lastActivityAt }) => lastActivityAt));

/** On the Chats tab of the person. */
export const unreadOf = (call: SpaceCall): number =>
  channelsOf(call.space, ownPartnerId(call)).reduce((sum, { unread }) => sum + unread, 0);

export const discussionsDomain: Domain = {
  slug: "discussions",
  routes: [
    get("discussions/channels", null, (_, call) => channelsOf(call.space, ownPartnerId(call))),
    get("discussions/people", erpListQuerySchema, (query, call) =>
      matching(
        peopleOf(call.space).filter(({ partnerId }) => partnerId !== ownPartnerId(call)),
        query,
        { search: ({ name }) => [name] },
      ),
    ),
    post("discussions/chats", discussionsChatSchema, ({ partnerId }, call) => {
      const { space, user } = call;
      const me = ownPartnerId(call);
      const other = peopleOf(space).find((person) => person.partnerId === partnerId && partnerId !== me) ?? notFound();
      const [former] = channels(space).where(({ name, members }) => !name && me in members && partnerId in members);
      const members = { [me]: user.name, [partnerId]: other.name };
      const begun = { name: "", description: null, createdAt: now().toISOString(), members, seen: {} };
      return shown(space, former ?? channels(space).add(begun), me);
    }),
    get("discussions/channels/:id/messages", discussionsMessagesQuerySchema, (query, call): ThreadPage => {
      const { before = Number.POSITIVE_INFINITY, limit } = query;
      const { space } = call;
      const me = ownPartnerId(call);
      const channel = channelOf(call, me);
      const older = messagesOf(space, channel)
        .filter(({ id }) => id < before)
        .reverse();
      return {
        channel: shown(space, channel, me),
        messages: older.slice(0, limit).map((message) => messageOf(space, message, me)),
        hasMore: older.length > limit,
      };
    }),
    post("discussions/channels/:id/messages", discussionsPostSchema, ({ body }, call) => {
      const { space, user, files: sent } = call;
      const me = ownPartnerId(call);
      const channel = channelOf(call, me);
      const { file } = sent;
      if (!body && !file) refuse("message_empty", undefined, 422);
      if (file && !DISCUSSIONS_IMAGE_TYPES.includes(file.type)) refuse("file_type_not_allowed", undefined, 415);
      const message = messages(space).add({
        channelId: channel.id,
        kind: "comment",
        body,
        authorId: me,
        authorName: user.name,
        date: now().toISOString(),
        fileIds: file ? [files(space).add({ ...file, channelId: channel.id }).id] : [],
      });
      channels(space).change(channel, { seen: { ...channel.seen, [me]: message.id } });
      return messageOf(space, message, me);
    }),
    post(
      "discussions/channels/:id/seen",
      discussionsSeenSchema,
      ({ messageId }, call) => {
        const me = ownPartnerId(call);
        const channel = channelOf(call, me);
        const last = Math.max(channel.seen[me] ?? 0, messageId);
        channels(call.space).change(channel, { seen: { ...channel.seen, [me]: last } });
      },
      { isKeyless: true },
    ),
    get("discussions/attachments/:id", null, (_, call) => {
      const { channelId, bytes, type } = files(call.space).get(Number(call.params.id));
      channelOf(call, ownPartnerId(call), channelId);
      return new FileAnswer(bytes, type);
    }),
  ],
  sample,
};

const MINUTE = 60_000; // milliseconds
const SAID = [
  "Le livreur est devant le dépôt.",
  "Bien reçu, merci.",
  "Il reste trois cartons de paracétamol.",
  "La cliente de ce matin repasse à 16 h pour son ordonnance.",
  "Qui a la clé de la réserve ?",
  "Je ferme la caisse dans dix minutes.",
  "L'imprimante de tickets est réparée.\nVous pouvez la rebrancher.",
  "Prix du sérum à vérifier avant demain.",
  "D'accord.",
  "On commence l'inventaire vendredi à 7 h 30, avant l'ouverture. Prenez vos téléphones chargés.",
];

type Sampled = Parameters<NonNullable<Domain["sample"]>>;
function sample(space: Sampled[0], { times, int, pick, chance }: Sampled[1]): void {
  const people = peopleOf(space);
  const [manager, cashier, accountant] = people;
  const ago = (minutes: number) => new Date(now().getTime() - minutes * MINUTE).toISOString();
  const open = (name: string, description: string | null, members: typeof people = []) =>
    channels(space).add({
      name,
      description,
      createdAt: ago(40 * 24 * 60),
      members: Object.fromEntries(members.map((person) => [person.partnerId, person.name])),
      seen: {},
    });
  const say = (channel: Channel, minutes: number, author: (typeof people)[number], more: Partial<Message> = {}) =>
    messages(space).add({
      channelId: channel.id,
      kind: "comment",
      body: pick(SAID),
      authorId: author.partnerId,
      authorName: author.name,
      date: ago(minutes),
      fileIds: [],
      ...more,
    });
  const seenByAll = (channel: Channel) => {
    const last = messages(space).all().at(-1)!.id;
    for (const partner of [PARTNERS, ...people.map(({ partnerId }) => partnerId)]) channel.seen[partner] = last;
  };

  const general = open("Général", "Pour toute l'équipe");
  const deliveries = open("Livraisons", null);
  open("Annonces", "Horaires, jours fériés et nouvelles de la maison");
  const withCashier = open("", null, [manager!, cashier!]);
  const withAccountant = open("", null, [manager!, accountant!]);
  open("Suggestions", null);

  say(general, 30 * 24 * 60, manager!, { kind: "notification", body: "a rejoint le canal" });
  let minutes = 29 * 24 * 60;
  times(110, () => {
    minutes = Math.max(200, minutes - (chance(0.6) ? int(1, 9) : int(60, 900)));
    say(general, minutes, pick(people));
  });
  const bytes = readFileSync(join(__dirname, "../../assets/icon.png"));
  const file = ({ id: channelId }: Channel, name: string, type = "image/png") =>
    files(space).add({ channelId, name, type, bytes }).id;
  const attached = [
    file(general, "Vitrine.png"),
    file(general, "Rayon.png"),
    file(general, "Tarifs de janvier.pdf", "application/pdf"),
  ];
  say(general, 190, cashier!, { body: "La nouvelle vitrine", fileIds: attached });
  say(deliveries, 28 * 60, cashier!, { body: "Camion retardé à Sake, arrivée vers midi." });
  say(withAccountant, 26 * 60, manager!, { body: "", fileIds: [file(withAccountant, "Reçu.png")] });
  seenByAll(general);
  say(withCashier, 95, manager!, { body: "Tu peux ouvrir la caisse 2 ?" });
  seenByAll(withCashier);
  say(withCashier, 52, cashier!, { body: "C'est fait." });
  say(withCashier, 51, cashier!, { body: "Il me faut de la monnaie : 20 billets de 1 000 FC." });
  say(general, 35, cashier!, { body: "Le livreur est devant le dépôt." });
}
