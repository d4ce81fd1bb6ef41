import type { QueryKey } from "@tanstack/react-query";
import { useEffect } from "react";
import { useTranslations } from "use-intl";
import type { WriteFile } from "@/core/api";
import { useErrorText } from "@/core/errorText";
import type { RecordAction } from "@/erp/framework/record/recordActions";
import type { Place } from "@/erp/framework/record/records";
import { fingerprintOf } from "@/offline/outbox/intentKeys";
import { whenOver } from "@/offline/outbox/phoneOutbox";
import type { WriteRequest } from "@/offline/outbox/records";
import type { WriteResult } from "@/offline/outbox/writes";
import { putAnswer, refreshed } from "@/offline/reads";
import { useAsker } from "@/offline/useAsker";
import { toast } from "@/ui/toast";
import type { CachePatch } from "./cachePatch";
import type { Decision } from "./createDecisions";
import { decidedWrite } from "./decidedWrite";
import { decisions, subjectOf } from "./decisions";
import { turnsOf } from "./turns";

export type Verb<Answer> = {
  key: string;
  method?: "POST" | "PATCH" | "DELETE"; // POST
  path?: string; // below the place's: the key; "": the place itself; "/…": a full one
  body?: unknown; // {}, for a DELETE none; null: none
  files?: WriteFile[];
  timeoutMs?: number;
  /**
   * It makes something new each time: a return, an invoice, a message. After a lost answer the same again is still the
   * same one, whatever the record shows meanwhile. "payment": that outlives the app. Without it, the write sets a state.
   */
  makes?: true | "payment";
  queue?: string; // its label in the outbox, where it may wait; without one it needs the network
  patch?: CachePatch[]; // what shows at once
  record?: ((answer: Answer) => unknown) | false | null; // where the answer holds the record: the answer itself, if it bears its id; false: another kind answers; null: the record is gone
  asks?(answer: Answer): boolean; // the answer is a question and nothing was done: the caller reads it
  wasApplied?(): Promise<boolean>; // with `asks`: looks whether it was done after all, since a question may have been lost; fails when it can't be read
  done?: string | ((answer: Answer) => string);
  tone?: "neutral" | ((answer: Answer) => "neutral" | undefined); // of what is said
  saved?: string; // done, where it is a text, else the framework's own
  queued?: string;
  after?(answer?: Answer): void; // where to go next
  throws?: true; // the caller tells of a failure
};
export type Verbs<T> = {
  run<Answer = T>(verb: Verb<Answer>): Promise<WriteResult<Answer> | undefined>; // undefined: it failed, and the user was told
  action<Answer = T>(verb: Verb<Answer>): Pick<RecordAction, "key" | "network" | "loading" | "onPress">;
  running?: string; // the key of the one under way
  unanswered(key: string): Decision | undefined; // a write of this key that may have been applied: the same again can't double it
};

const requestOf = ({ path: place }: Place, verb: Verb<never>): WriteRequest => {
  const { key, method = "POST", path = key, files, timeoutMs, makes } = verb;
  const body = verb.body === undefined && method !== "DELETE" ? {} : (verb.body ?? undefined);
  const address = path.startsWith("/") ? path : path ? `${place}/${path}` : place;
  return { method, path: address, body, files, timeoutMs, ...(makes === "payment" && { isMoney: true }) };
};

/** All that a person does with a record apart from editing it. `place` says where to write; nothing needs to be read. */
export function useVerbs<T>(place: Place<T>): Verbs<T> {
  const t = useTranslations("app.form.record");
  const errors = useTranslations("errors");
  const errorText = useErrorText();
  const asker = useAsker();
  const name = subjectOf(place.key);
  const turns = turnsOf(name);
  const busy = turns.state.useValue((state) => state.busy);
  const decided = decisions.state.useValue(({ bySubject }) => bySubject[name]);
  useEffect(() => void decisions.recall(name), [name]);

  const tell = (message: string | undefined, tone?: "neutral") =>
    message ? toast.show({ message, tone: tone ?? "success", about: name }) : toast.clear(name);
  const run = <Answer>(verb: Verb<Answer>) => {
    const { key, queue, makes, patch = [], asks, wasApplied, done, tone, after, throws } = verb;
    const request = requestOf(place, verb as Verb<never>);
    return turns.take(key, fingerprintOf(request), patch, async (turn): Promise<WriteResult<Answer> | undefined> => {
      const asked = asker();
      const sent = await decidedWrite<Answer>(place, request, { verb: key, makes, queue, wasApplied }).then(
        (result) => ({ result }),
        (failure: unknown) => ({ failure }),
      );
      if (asked.isOver()) return undefined;
      if ("failure" in sent) {
        turn.end(false);
        void refreshed(place.key, ...(turn.owes() ? place.refresh : [])); // a refusal often means that somebody changed it
        if (throws) throw sent.failure;
        toast.show({ message: errorText(sent.failure), tone: "danger", about: name });
        return undefined;
      }
      const { result } = sent;
      const answer = result.status === "sent" ? result.data : undefined;
      if (result.status === "sent" && asks?.(result.data)) {
        turn.end(false);
        return result;
      }
      if (result.status === "queued") {
        whenOver(result.id, turn.end);
        tell(verb.queued ?? t("queued"), "neutral");
      } else {
        turn.end(true);
        if (!turn.yields()) await takeOver(place, verb, answer);
        if (asked.isOver()) return undefined;
        if (result.status === "saved")
          tell(verb.saved ?? (typeof done === "string" ? done : errors("idempotency_write_done")), neutral(tone));
        else
          tell(
            typeof done === "function" ? done(result.data) : done,
            typeof tone === "function" ? tone(result.data) : tone,
          );
      }
      if (asked.isInFront()) after?.(answer);
      return result;
    });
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
    unanswered: (key) => decided?.filter(({ verb, isOpen }) => verb === key && isOpen).at(-1),
  };
}

const neutral = (tone: unknown) => (tone === "neutral" ? tone : undefined);
const idOf = (value: unknown) => (value as { id?: unknown } | null | undefined)?.id;
const isWithin = (key: QueryKey, prefix: QueryKey) => prefix.every((part, index) => key[index] === part);

/** The answer becomes the record where it holds it; all that it touches is read again. */
async function takeOver<T, Answer>(
  place: Place<T>,
  { record }: Verb<Answer>,
  answer: Answer | undefined,
): Promise<void> {
  const others = place.refresh.filter((key) => !isWithin(place.key, key));
  const covering = place.refresh.filter((key) => isWithin(place.key, key));
  const found = typeof record === "function" && answer !== undefined ? record(answer) : answer;
  const isRecord = record !== false && found !== undefined && (!!record || idOf(found) === place.key.at(-1));
  void refreshed(...others, ...covering);
  if (record === null) return putAnswer(place.key, undefined);
  if (isRecord) return putAnswer(place.key, found);
  await refreshed(place.key);
}
