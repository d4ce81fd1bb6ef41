// What the platform tells people: in their inbox and on their phones. For a browser it plays the push service too.
import { randomUUID } from "node:crypto";
import type { FastifyInstance, FastifyReply } from "fastify";
import {
  type InboxNotification,
  isUnlistedPushKind,
  markNotificationsReadSchema,
  NOTIFICATIONS_PAGE_SIZE,
  type NotificationsPage,
  notificationsQuerySchema,
  PUSH_ROUTES,
  type PushKind,
  type PushPayload,
  type PushPreferences,
  pushPreferencesSchema,
  registerPushDeviceSchema,
} from "../src/contract/push";
import { activities, typeOf } from "./chatter";
import { now } from "./clock";
import type { Domain } from "./domain";
import { latest } from "./lists";
import { type Person, people, type Space } from "./people";
import { hasSignIn } from "./provider";
import { refuse } from "./refusals";
import { del, get, post, put } from "./routes";
import { isOpen } from "./sessions";
import { type Row, table } from "./store";
import { uuidOf } from "./uuids";

type Notice = Row & Omit<InboxNotification, "id" | "data"> & { uuid: string; to: string; route: string };
const notices = table<Notice>("notice");

const HOUR = 3_600_000; // milliseconds
const INCIDENT = uuidOf("incident", 2); // of the samples

type Kind = { title: string; body: string; route(space: Space, id: number): string };
const toSpace = ({ id }: Space) => PUSH_ROUTES.space(id);
const toIncident = () => PUSH_ROUTES.incident(INCIDENT);
const toTeamIncident = () => PUSH_ROUTES.adminIncident(INCIDENT);
const KINDS: Record<PushKind, Kind> = {
  space_ready: {
    title: "Votre espace est prêt",
    body: "Connectez-vous, puis invitez votre équipe.",
    route: toSpace,
  },
  space_failed: {
    title: "La préparation de l'espace s'est arrêtée",
    body: "Notre équipe la reprend et vous écrit dès que l'espace est prêt.",
    route: toSpace,
  },
  apps_installed: {
    title: "Projets est installée",
    body: "L'application est ouverte à toute votre équipe.",
    route: toSpace,
  },
  apps_install_failed: {
    title: "Recrutement n'a pas pu être installée",
    body: "Rien n'a changé dans votre espace. Notre équipe est prévenue.",
    route: toSpace,
  },
  app_request_handled: {
    title: "Votre demande d'application est traitée",
    body: "Notes de frais rejoint votre espace ce soir.",
    route: toSpace,
  },
  incident_reply: {
    title: "Réponse de l'équipe Tembra",
    body: "L'imprimante de tickets ne répond plus : essayez de la relier à nouveau.",
    route: toIncident,
  },
  incident_status: { title: "Incident résolu", body: "L'imprimante de tickets ne répond plus", route: toIncident },
  team_incident_new: { title: "Nouvel incident", body: "La caisse ne s'ouvre plus depuis 8 h", route: toTeamIncident },
  team_incident_reply: {
    title: "Le client a répondu",
    body: "L'imprimante de tickets ne répond plus",
    route: toTeamIncident,
  },
  team_request_new: {
    title: "Nouvelle demande spécifique",
    body: "Un modèle de facture aux couleurs de l'enseigne",
    route: () => PUSH_ROUTES.adminRequest(uuidOf("request", 1)),
  },
  team_apps_requested: {
    title: "Applications demandées",
    body: "Notes de frais et Projets",
    route: ({ id }) => PUSH_ROUTES.adminSpace(id),
  },
  chat_message: {
    title: "Fiston Mwamba",
    body: "Le livreur est devant le dépôt.",
    route: ({ subdomain }, id) => PUSH_ROUTES.chat(subdomain, id),
  },
  activity_assigned: {
    title: "Nouvelle activité pour vous",
    body: "Confirmer la livraison",
    route: ({ subdomain }, id) => PUSH_ROUTES.activity(subdomain, id),
  },
};

type News = { to: string; kind: PushKind; id?: number; title?: string; body?: string }; // id: of the channel or activity

function noticeOf(space: Space, { to, kind, id = 1, ...words }: News): Omit<Notice, keyof Row> {
  const { route, ...usual } = KINDS[kind];
  const createdAt = now().toISOString();
  return { ...usual, ...words, uuid: randomUUID(), to, kind, route: route(space, id), createdAt, read: false };
}

const inboxOf = (personId: string) =>
  [...people.spaces.values()]
    .flatMap((space) => notices(space).where(({ to }) => to === personId))
    .sort(latest(({ createdAt }) => createdAt));

const shown = ({ uuid, kind, title, body, createdAt, read, route }: Notice): InboxNotification => ({
  id: uuid,
  kind,
  title,
  body,
  createdAt,
  read,
  data: { route },
});

// By the phone's token
const devices = new Map<string, Person>(); // whose it is
const listeners = new Map<string, FastifyReply>(); // the browser's open connection
const preferences = new Map<string, PushPreferences>(); // by person
const undelivered = new Map<string, string[]>(); // until it connects

export function forgetDevices() {
  devices.clear();
  preferences.clear();
  undelivered.clear();
}

const preferencesOf = (personId: string): PushPreferences =>
  preferences.get(personId) ?? { chatMessages: true, activityAssigned: true, simulated: true };

export function servePushes(app: FastifyInstance) {
  app.get<{ Params: { installation: string } }>("/control/push/:installation", (request, reply) => {
    const token = `simulated:${request.params.installation}`;
    reply.hijack();
    reply.raw.writeHead(200, { ...reply.getHeaders(), "content-type": "text/event-stream" } as Record<string, string>);
    reply.raw.write(["\n", ...(undelivered.get(token) ?? [])].join(""));
    undelivered.delete(token);
    listeners.set(token, reply);
    request.raw.socket.on("close", () => listeners.get(token) === reply && listeners.delete(token));
  });
}

/** A phone whose session was ended from afar can't say itself that it must ring no more. */
function forgetEnded() {
  for (const [token, owner] of devices)
    if (!(owner.employee ? isOpen(owner) : hasSignIn(owner.id))) devices.delete(token);
}

function ring(personId: string, event: "received" | "tapped", data: PushPayload) {
  const message = `event: ${event}\ndata: ${JSON.stringify({ id: randomUUID(), data })}\n\n`;
  forgetEnded();
  for (const [token, owner] of devices) {
    if (owner.id !== personId) continue;
    const listener = listeners.get(token);
    if (listener) listener.raw.write(message);
    else undelivered.set(token, [...(undelivered.get(token) ?? []), message]);
  }
}

export const notificationsDomain: Domain = {
  slug: "notifications",
  routes: [
    get("/me/notifications", notificationsQuerySchema, ({ cursor }, { person }): NotificationsPage => {
      const all = inboxOf(person.id);
      const start = cursor ? all.findIndex(({ uuid }) => uuid === cursor) + 1 : 0;
      if (cursor && !start) refuse("cursor_invalid", undefined, 422);
      const items = all.slice(start, start + NOTIFICATIONS_PAGE_SIZE);
      const isLast = start + items.length === all.length;
      return { items: items.map(shown), nextCursor: isLast ? null : items.at(-1)!.uuid };
    }),
    get("/me/notifications/unread-count", null, (_, { person }) => ({
      unread: inboxOf(person.id).filter(({ read }) => !read).length,
    })),
    post(
      "/me/notifications/read",
      markNotificationsReadSchema,
      ({ ids, all }, { person }) => {
        for (const space of people.spaces.values())
          for (const notice of notices(space).where(({ to }) => to === person.id))
            if (all || ids?.includes(notice.uuid)) notices(space).change(notice, { read: true });
      },
      { isKeyless: true },
    ),
    get("/push/preferences", null, (_, { person }) => preferencesOf(person.id)),
    put(
      "/push/preferences",
      pushPreferencesSchema,
      (choice, { person }) => {
        const chosen = { ...preferencesOf(person.id), ...choice };
        preferences.set(person.id, chosen);
        return chosen;
      },
      { isKeyless: true },
    ),
    post("/push/devices", registerPushDeviceSchema, ({ token }, { person }) => void devices.set(token, person), {
      isKeyless: true,
    }),
    del(
      "/push/devices/:token",
      null,
      (_, { person, params }) => {
        if (devices.get(params.token!)?.id === person.id) devices.delete(params.token!);
      },
      { isKeyless: true },
    ),
  ],
  acts: {
    /** `to`: "gerant@pharmacie-du-lac", or an account. `isTapped`: they tap on it at once. */
    notify({ isTapped, ...news }: News & { space: string; isTapped?: boolean }, space: Space) {
      const { to, kind, id, title, body } = news;
      const notice = noticeOf(space, { to, kind, id, ...(title && { title }), ...(body && { body }) });
      const { uuid, route } = notice;
      if (!isUnlistedPushKind(kind)) notices(space).add(notice);
      const { subdomain } = space;
      const about = isUnlistedPushKind(kind) ? { channelId: id } : { messageId: uuid };
      ring(to, isTapped ? "tapped" : "received", { route, kind, subdomain, ...about });
    },
  },
  sample(space, { int }) {
    let hours = 0;
    const tell = (news: News, isRead = hours > 30) => {
      hours += int(1, 9);
      const createdAt = new Date(now().getTime() - hours * HOUR).toISOString();
      notices(space).add({ ...noticeOf(space, news), createdAt, read: isRead });
    };
    const [manager, cashier] = space.employees;
    for (const { login } of [manager!, cashier!]) {
      hours = 0;
      const own = activities(space).where((activity) => activity.login === login && !activity.isDone);
      for (const activity of own.slice(0, 45))
        tell({
          to: `${login}@${space.subdomain}`,
          kind: "activity_assigned",
          id: activity.id,
          body: activity.summary || typeOf(activity).name,
        });
    }
    const [first] = people.spaces.keys();
    if (space.subdomain !== first) return; // accounts have one inbox for all their spaces
    const kinds = (Object.keys(KINDS) as PushKind[]).filter(
      (kind) => !isUnlistedPushKind(kind) && kind !== "activity_assigned", // no account has any
    );
    for (const to of people.accounts.values()) {
      hours = 0;
      const isOfTeam = to.roles.length > 0;
      for (const kind of kinds) if (kind.startsWith("team_") === isOfTeam) tell({ to: to.id, kind });
    }
  },
};
