import type { QueryKey } from "@tanstack/react-query";
import { useNavigation } from "expo-router";
import { useEffect } from "react";
import { useTranslations } from "use-intl";
import type { WriteFile } from "@/core/api";
import { sessions } from "@/core/auth/auth";
import { useErrorText } from "@/core/errorText";
import { fate } from "@/offline/outbox/fate";
import { fingerprintOf } from "@/offline/outbox/intentKeys";
import { IntentKeys, offlineWrite } from "@/offline/outbox/phoneOutbox";
import type { WriteRequest } from "@/offline/outbox/records";
import type { WriteResult } from "@/offline/outbox/writes";
import { putAnswer, refreshed } from "@/offline/reads";
import { errorCode } from "@/ui/errorCode";
import { toast } from "@/ui/toast";
import { applyPatches, type CachePatch } from "./cachePatch";
import { heldAt, hold, release } from "./heldWrites";
import type { RecordAction } from "./recordActions";
import type { Place } from "./records";
import { type Turns, turnsOf } from "./turns";
import { releaseWhenSettled } from "./unanswered";

export type Verb<Answer> = {
  key: string;
  method?: "POST" | "PATCH" | "DELETE"; // POST
  path?: string; // below the place's: the key; "": the place itself; "/…": a full one
  body?: unknown; // {}, for a DELETE none; null: none
  files?: WriteFile[];
  timeoutMs?: number;
  queue?: string; // its label in the outbox, where it may wait; without one it needs the network
  patch?: CachePatch[]; // what shows at once
  record?: ((answer: Answer) => unknown) | false | null; // where the answer holds the record: the answer itself, if it bears its id; false: another kind answers; null: the record is gone
  asks?(answer: Answer): boolean; // the answer is a question and nothing was done: the caller reads it
  done?: string | ((answer: Answer) => string);
  tone?: "neutral" | ((answer: Answer) => "neutral" | undefined); // of what is said
  saved?: string; // done, where it is a text, else the framework's own
  queued?: string;
  after?(answer?: Answer): void; // where to go next
  throws?: true; // the caller tells of a failure
  intent?: string; // a UUID; equal requests of two intents are two writes: two payments of the same amount
};
export type Verbs<T> = {
  run<Answer = T>(verb: Verb<Answer>): Promise<WriteResult<Answer> | undefined>; // undefined: it failed, and the user was told
  action<Answer = T>(verb: Verb<Answer>): Pick<RecordAction, "key" | "network" | "loading" | "onPress">;
  running?: string; // the key of the one under way
  unanswered?: Turns["unanswered"]; // offer nothing but the same again
};

const requestOf = ({ path: place }: Place, verb: Verb<never>): WriteRequest => {
  const { key, method = "POST", path = key, files, timeoutMs } = verb;
  const body = verb.body === undefined && method !== "DELETE" ? {} : (verb.body ?? undefined);
  return { method, path: path.startsWith("/") ? path : path ? `${place}/${path}` : place, body, files, timeoutMs };
};

/** One idempotency key for each intent of a place, until it is answered, whatever is read meanwhile. */
const keyring = new Map<string, Map<string, { keys: IntentKeys; isNamed: boolean }>>();

function keysFor(place: string, request: WriteRequest, intent?: string): IntentKeys {
  const ring = keyring.get(place) ?? new Map();
  keyring.set(place, ring);
  const name = `${intent ?? ""}:${fingerprintOf(request)}`;
  const held = ring.get(name) ?? { keys: new IntentKeys(intent), isNamed: intent !== undefined };
  ring.set(name, held);
  return held.keys;
}

/** Another write was applied: the same request is now a new intent. Cancel, reopen, cancel again are three writes. */
function endIntents(place: string): void {
  const ring = keyring.get(place);
  for (const [name, { isNamed }] of ring ?? []) if (!isNamed) ring?.delete(name);
}

/** All that a person does with a record apart from editing it. `place` says where to write; nothing needs to be read. */
export function useVerbs<T>(place: Place<T>): Verbs<T> {
  const t = useTranslations("app.form.record");
  const errors = useTranslations("errors");
  const errorText = useErrorText();
  const navigation = useNavigation();
  const name = JSON.stringify(place.key);
  const turns = turnsOf(name);
  const busy = turns.state.useValue((state) => state.busy);
  const unanswered = turns.state.useValue((state) => state.unanswered);
  useEffect(() => recall(name), [name]);

  async function write<Answer>(verb: Verb<Answer>, request: WriteRequest): Promise<WriteResult<Answer> | undefined> {
    const { key, intent, body, queue, patch = [], asks, done, tone, after, throws } = verb;
    const session = sessions.current();
    const isOver = () => sessions.current() !== session;
    const tell = (message: string | undefined, isNeutral = tone === "neutral") => {
      if (message) toast.show({ message, tone: isNeutral ? "neutral" : "success", about: name });
    };
    // An e-mail that was sent says nothing of a payment without an answer: only its own answer ends its hold.
    const settle = (next?: Turns["unanswered"]) => {
      const held = turns.state.get().unanswered;
      if (!held?.intent || held.intent === intent) turns.state.set({ unanswered: next });
    };
    const before = turns.state.get().unanswered;
    const undo = applyPatches(patch);
    const sentAt = Date.now();
    if (intent) await hold(name, { key, body, intent, sentAt });
    const stale = [place.key, ...place.refresh];
    const keys = keysFor(name, request, intent);
    const about = { label: queue ?? key, invalidate: stale, requiresOnline: !queue, keys };
    let result: WriteResult<Answer>;
    try {
      result = (await offlineWrite(request, about)) as WriteResult<Answer>;
    } catch (failure) {
      if (isOver()) return undefined;
      undo();
      const hasLeft = errorCode(failure) !== "offline";
      const isOpen = hasLeft && ["open", "unknown"].includes(fate(failure));
      const held = hasLeft ? undefined : before; // what never left changes nothing
      if (intent && !isOpen && !held) void release(name);
      settle(isOpen ? { key, body, intent, sentAt } : held);
      if (isOpen) releaseWhenSettled(turns.state, place.key, sentAt);
      if (throws) throw failure;
      void refreshed(place.key);
      toast.show({ message: errorText(failure), tone: "danger", about: name });
      return undefined;
    }
    if (intent) void release(name);
    if (isOver()) return undefined;
    settle();
    if (result.status === "sent" && asks?.(result.data)) {
      undo();
      return result;
    }

    endIntents(name);
    if (result.status === "queued") tell(verb.queued ?? t("queued"), true);
    else {
      await takeOver(place, verb, result);
      if (isOver()) return undefined;
      if (result.status === "sent") {
        const isNeutral = (typeof tone === "function" ? tone(result.data) : tone) === "neutral";
        tell(typeof done === "function" ? done(result.data) : done, isNeutral);
      } else tell(verb.saved ?? (typeof done === "string" ? done : errors("idempotency_write_done")));
    }
    if (navigation.isFocused()) after?.(result.status === "sent" ? result.data : undefined);
    return result;
  }

  const run = <Answer>(verb: Verb<Answer>) => {
    const request = requestOf(place, verb as Verb<never>);
    const same = `${verb.intent ?? ""}:${fingerprintOf(request)}`;
    return turns.take(verb.key, same, () => write(verb, request));
  };
  return {
    run,
    action: (verb) => ({
      key: verb.key,
      network: verb.queue ? "queue" : "required",
      loading: busy.includes(verb.key),
      onPress: () => run(verb),
    }),
    running: busy[0],
    unanswered,
  };
}

/** What an earlier run of the app sent, and never heard of. */
function recall(place: string): void {
  const { state } = turnsOf(place);
  if (state.get().unanswered || state.get().busy.length) return;
  void heldAt(place).then((held) => {
    if (!held || state.get().unanswered || state.get().busy.length) return;
    state.set({ unanswered: held });
    releaseWhenSettled(state, JSON.parse(place) as QueryKey, held.sentAt);
  });
}

const idOf = (value: unknown) => (value as { id?: unknown } | null | undefined)?.id;

/** The answer becomes the record where it holds it; all that it touches is read again. */
async function takeOver<T, Answer>(
  place: Place<T>,
  { record }: Verb<Answer>,
  result: WriteResult<Answer>,
): Promise<void> {
  const others = place.refresh.filter((key) => !isWithin(place.key, key));
  const covering = place.refresh.filter((key) => isWithin(place.key, key));
  const answer = result.status === "sent" ? result.data : undefined;
  const found = typeof record === "function" && answer !== undefined ? record(answer) : answer;
  const isRecord = record !== false && found !== undefined && (!!record || idOf(found) === place.key.at(-1));
  void refreshed(...others, ...covering);
  if (record === null) return putAnswer(place.key, undefined);
  if (isRecord) return putAnswer(place.key, found);
  await refreshed(place.key);
}

const isWithin = (key: QueryKey, prefix: QueryKey) => prefix.every((part, index) => key[index] === part);
