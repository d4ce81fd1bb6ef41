import { partialMatchKey } from "@tanstack/react-query";
import { useEffect } from "react";
import { useTranslations } from "use-intl";
import { ERROR_CODES } from "@/contract/errors";
import type { WriteFile } from "@/core/api";
import { isUnanswered } from "@/core/apiError";
import { useErrorText } from "@/core/errorText";
import { useValueOf } from "@/core/observable";
import type { RecordAction } from "@/erp/framework/record/recordActions";
import type { Place } from "@/erp/framework/record/records";
import { isOnline } from "@/offline/connectivity";
import { fingerprintOf } from "@/offline/outbox/intentKeys";
import { whenOver } from "@/offline/outbox/phoneOutbox";
import type { WriteRequest } from "@/offline/outbox/records";
import type { WriteResult } from "@/offline/outbox/writes";
import { putAnswer, refreshed } from "@/offline/reads";
import { useAsker } from "@/offline/useAsker";
import { dots } from "@/ui/say";
import { toast } from "@/ui/toast";
import type { CachePatch } from "./cachePatch";
import type { Decision } from "./createDecisions";
import { decidedWrite } from "./decidedWrite";
import { decisions, subjectOf } from "./decisions";
import { turnsOf } from "./turns";

export type Verb<Answer> = {
  /** Names the write among those of its record. It is also the last part of its path, unless `path` says otherwise. */
  key: string;
  /** Default: "POST". */
  method?: "POST" | "PATCH" | "DELETE";
  /** Below the record's own path. "" is the record itself; a path that begins with "/" stands alone. Default: the key. */
  path?: string;
  /** Null sends no body. Default: `{}`, and no body for a DELETE. */
  body?: unknown;
  files?: WriteFile[];
  timeoutMs?: number;
  /**
   * The write makes something new each time: a return, an invoice, a message. After a lost answer the same write is
   * still that same one, whatever the record shows meanwhile; for a "payment" even after the app was closed, for an
   * "email" for some minutes. Default: the write sets a state, which somebody else may have changed since.
   */
  makes?: true | "payment" | "email";
  /**
   * Runs right before the write leaves. When it fails, nothing is sent. See `unchanged`. While another write of the record
   * is on its way, the action waits: the person would decide on what that one changes.
   */
  check?(): Promise<void>;
  /** The write may wait on the phone, under this name. Default: it needs the network. */
  queue?: string;
  /** The name of what it makes: under it the lists show it from the press on, until they hold it. */
  label?: string;
  /** What the lists and records on the phone show at once, until the space has answered. */
  patch?: CachePatch[];
  /**
   * Finds the record in the answer. False: the answer is of another kind. Null: the record no longer exists. Default:
   * the answer is the record if it has the record's id.
   */
  record?: ((answer: Answer) => unknown) | false | null;
  /** Says that the answer is a question and nothing was done yet. Whoever ran the verb reads the answer. */
  asks?(answer: Answer): boolean;
  /**
   * Reads whether the write stands, when the space says "applied before": the answer that was lost may have been a
   * question, or somebody may have undone it under the open sheet. If not, it is sent anew. It fails when that can't be
   * read.
   */
  wasApplied?(): Promise<boolean>;
  /** What the person reads once it is done. Default: nothing. */
  done?: string | ((answer: Answer) => string);
  /** The tone of that message. Default: success. */
  tone?: "neutral" | ((answer: Answer) => "neutral" | undefined);
  /** What the person reads when an earlier try had been applied. Default: `done` if it is a text, else a common text. */
  saved?: string;
  /** What the person reads when the write waits on the phone. Default: a common text. */
  queued?: string;
  /** Where to go next. It isn't called once the person has left the screen. */
  after?(answer?: Answer): void;
  /** The caller tells of a failure. Default: a message does. */
  throws?: true;
};
export type Verbs<T> = {
  /** Gives nothing when the write failed and the person was told so. */
  run<Answer = T>(verb: Verb<Answer>): Promise<WriteResult<Answer> | undefined>;
  action<Answer = T>(verb: Verb<Answer>): Pick<RecordAction, "key" | "network" | "loading" | "onPress">;
  /** The key of the write that is on its way. */
  running?: string;
  /** A write of this key that may have been applied, though no answer came. Running the same again can't double it. */
  unanswered(key: string): Decision | undefined;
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
  const busy = useValueOf(turns.state, (state) => state.busy);
  const decided = decisions.state.useValue(({ bySubject }) => bySubject[name]);
  useEffect(() => void decisions.recall(name), [name]);

  const run = <Answer>(verb: Verb<Answer>) => {
    const { key, queue, label, makes, check, patch = [], asks, wasApplied, done, tone, after, throws } = verb;
    const request = requestOf(place, verb as Verb<never>);
    return turns.take(key, fingerprintOf(request), patch, async (turn): Promise<WriteResult<Answer> | undefined> => {
      const asked = asker();
      const tell = (message: string | undefined, told?: "neutral") =>
        message
          ? toast.show({ message, tone: told ?? "success", about: name, isLate: !asked.isInFront() })
          : toast.clear(name);
      if (check) await turn.comes;
      const held = check && isOnline() ? await failureOf(check()) : undefined; // without a network the write itself fails
      if (asked.isOver()) return undefined;
      const sent =
        held ??
        (await decidedWrite<Answer>(place, request, {
          verb: key,
          makes,
          queue,
          label,
          wasApplied,
          turn: turn.comes,
        }).then(
          (result) => ({ result }),
          (failure: unknown) => ({ failure }),
        ));
      if (asked.isOver()) return undefined;
      if ("failure" in sent) {
        turn.end(false);
        void refreshed(place.key, ...(turn.owes() ? place.refresh : [])); // a refusal often means that somebody changed it
        if (throws) throw sent.failure;
        const isLate = !asked.isInFront();
        const why = isLate && isUnanswered(sent.failure) ? ERROR_CODES.writeUnknown : sent.failure; // nothing there to press again
        toast.show({
          message: dots(isLate && nameOf(place.data), errorText(why)),
          tone: "danger",
          about: name,
          isLate,
        });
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
        if (!turn.yields()) await takeOver(place, answer, verb.record);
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
      loading: busy.includes(verb.key) || (!!verb.check && busy.length > 0),
      onPress: () => run(verb),
    }),
    running: busy[0],
    unanswered: (key) => decided?.filter(({ verb, isOpen }) => verb === key && isOpen).at(-1),
  };
}

const failureOf = (work: Promise<unknown>) =>
  work.then(
    () => undefined,
    (failure: unknown) => ({ failure }),
  );
const neutral = (tone: unknown) => (tone === "neutral" ? tone : undefined);
/** What people call the record, for whoever looks at another one by now. */
function nameOf(record: unknown): string | undefined {
  type Named = { reference?: string | null; name?: string; partner?: { name?: string } };
  const { reference, name, partner } = (record ?? {}) as Named;
  return reference || name || partner?.name;
}
const idOf = (value: unknown) => (value as { id?: unknown } | null | undefined)?.id;

/** The answer becomes the record where it holds it; all that it touches is read again. */
export async function takeOver<Answer>(
  place: Pick<Place, "key" | "refresh">,
  answer: Answer | undefined,
  record?: Verb<Answer>["record"],
): Promise<void> {
  const others = place.refresh.filter((key) => !partialMatchKey(place.key, key));
  const covering = place.refresh.filter((key) => partialMatchKey(place.key, key));
  const found = typeof record === "function" && answer !== undefined ? record(answer) : answer;
  const isRecord = record !== false && found !== undefined && (!!record || idOf(found) === place.key.at(-1));
  void refreshed(...others, ...covering);
  if (record === null) return putAnswer(place.key, undefined);
  if (isRecord) return putAnswer(place.key, found);
  await refreshed(place.key);
}
