import type { QueryKey } from "@tanstack/react-query";
import { useEffect, useId, useRef, useState } from "react";
import { Keyboard } from "react-native";
import { useTranslations } from "use-intl";
import type { z } from "zod";
import { ERROR_CODES } from "@/contract/errors";
import { letArrive } from "@/core/api";
import { ApiError, isUnanswered } from "@/core/apiError";
import { useErrorText, type Wording } from "@/core/errorText";
import { decidedWrite } from "@/erp/framework/writes/decidedWrite";
import { subjectOf } from "@/erp/framework/writes/decisions";
import { turnsOf } from "@/erp/framework/writes/turns";
import { takeOver } from "@/erp/framework/writes/useVerbs";
import { isAllSent, useWaiting } from "@/erp/framework/writes/useWaiting";
import { fingerprintOf } from "@/offline/outbox/intentKeys";
import type { WriteRequest } from "@/offline/outbox/records";
import type { WriteResult } from "@/offline/outbox/writes";
import { refreshed } from "@/offline/reads";
import { useAsker } from "@/offline/useAsker";
import { useDeciding } from "@/ui/deciding";
import { dots } from "@/ui/say";
import { toast } from "@/ui/toast";
import { checkBody, groupIssues, refusedFields } from "./issues";
import { type ErrorText, type FormFields, useFields } from "./useFields";
import { useLeaveGuard } from "./useLeaveGuard";
import { useWork } from "./useWork";

export type Network = "queue" | "required";
export type Saved<Answer> = { status: "sent"; data: Answer } | { status: "saved" } | { status: "queued" };

export type RecordFormOptions<Values, Answer> = {
  schema: z.ZodType; // the contract's rule of the body
  initial: Values; // its keys are the form's fields
  mode: "create" | "edit"; // edit: nothing is saved while an earlier write of the record waits
  isWriting?: boolean; // a write of the record is on its way: what was so when the form opened, it waits for
  network: Network | ((values: Values, baseline: Values) => Network);
  request(values: Values, baseline: Values): WriteRequest;
  label(values: Values): string; // in the outbox
  invalidate: QueryKey[]; // the record, then what else shows it
  errorText?: ErrorText<Values>; // nothing: the text of the code
  savedMessage?(answer: Answer, sent: Values): string;
  savedBefore?(sent: Values): string; // in place of the common one, when an earlier try had been applied
  queuedMessage?: string; // in place of the common one
  onSaved(outcome: Saved<Answer>): void; // the way out
  reload?(): Promise<Values>; // after a conflict
  onError?(error: ApiError, values: Values): Promise<boolean>; // true: handled
  refusedFor?: Record<string, keyof Values>; // codes that object to one field
  serverWording?: Wording["serverWording"];
};

export type RecordForm<Values> = FormFields<Values> & {
  wait(work: Promise<unknown>): void; // sending waits for it
  pending: boolean;
  isSent: boolean; // as a record's
  follow(stored: Values): void; // as useFields says
  view: {
    network: Network;
    isMaking: boolean; // something new is on its way: changed now and saved again, it would be made twice
    refusal?: string;
    unanswered: boolean; // the last try may have been applied
    changed: boolean; // somebody else changed the record meanwhile
    closeChanged(): void;
    reload(): Promise<void>;
    leaving: boolean;
    confirmLeave(): void;
    stay(): void;
  } & Pick<ReturnType<typeof useFields>, "scrollRef" | "body">;
};

/** The engine of every screen that creates or edits a record of the ERP. */
export function useRecordForm<Values extends object, Answer>(
  options: RecordFormOptions<Values, Answer>,
): RecordForm<Values> {
  const { schema, mode, request, label, invalidate, savedMessage, savedBefore, onSaved, reload, onError } = options;
  const t = useTranslations("app.form.record");
  const errors = useTranslations("errors");
  const textOfFailure = useErrorText();
  const errorText = (failure: unknown) => textOfFailure(failure, { serverWording: options.serverWording });
  const asker = useAsker();
  useDeciding(true);
  const check = (values: Values, baseline: Values) => {
    const checked = checkBody(schema, request(values, baseline).body);
    return "issues" in checked ? checked.issues : [];
  };
  const core = useFields(options.initial, check, options.errorText);
  const { fields, baseline, store, textOf, scrollTo, scrollToTop } = core;
  const { values } = fields;
  const [refusal, setRefusal] = useState<string>();
  const [isUnsure, setUnsure] = useState(false);
  const [isChanged, setChanged] = useState(false);
  const [savedHere, setSavedHere] = useState(false);
  const work = useWork();
  const isSending = fields.submitting || work.isWaiting;
  const leave = useLeaveGuard(fields.dirty && !isSending); // what is being sent isn't lost

  const networkOf = (now: Values, before: Values) =>
    typeof options.network === "function" ? options.network(now, before) : options.network;
  const path = request(values, baseline).path.split("?")[0]!;
  const formId = useId();
  // Of two new records, the success of one takes the place of the other's, but never of its failure.
  const about = mode === "edit" ? path : `${path} ${formId}`;
  const [key = [], ...refresh] = invalidate;
  const [isBehind, setBehind] = useState(options.isWriting);
  if (isBehind && !options.isWriting) setBehind(false);
  const unread = useWaiting(path, key).filter(({ phase }) => phase !== "leaving");
  // Saved beside a write that hasn't arrived, this one would be refused as outdated, or be undone by it.
  const pending = !!isBehind || (mode === "edit" && !savedHere && !fields.submitting && unread.length > 0);

  const isClosed = useRef(false);
  const tellSending = useRef<() => void>(undefined); // while it is on its way
  useEffect(() => {
    isClosed.current = false;
    return () => {
      isClosed.current = true;
      tellSending.current?.();
    };
  }, []);

  async function submit(): Promise<void> {
    const { values: now, baseline: before, submitting, isSaved } = store.get();
    if (submitting || pending || isSaved) return;
    Keyboard.dismiss(); // a field that has lost the focus shows what it stands for: that is what leaves
    setRefusal(undefined);
    setUnsure(false);
    const { body, ...rest } = request(now, before);
    const checked = checkBody(schema, body);
    if ("issues" in checked) {
      store.set({ attempted: true });
      const { fields: own, loose } = groupIssues(checked.issues, Object.keys(now));
      const [first] = [...loose, ...Object.values(own)];
      if (!scrollTo(Object.keys(own)) && first) toast.show({ message: textOf(first), tone: "danger", about });
      return;
    }
    store.set({ submitting: true });
    const asked = asker();
    const queue = networkOf(now, before) === "queue" ? label(now) : undefined;
    const makes = rest.method === "POST" || undefined;
    const write = { ...rest, body: checked.body };
    async function send(turn?: Promise<unknown>): Promise<WriteResult<Answer>> {
      const result = await decidedWrite<Answer>({ key, refresh }, write, { queue, label: label(now), makes, turn });
      if (result.status === "queued" || asked.isOver()) return result;
      // The answer holds what is new. What it makes stale may be long in coming: a till's whole catalogue.
      if (makes) void refreshed(key, ...refresh);
      else await takeOver({ key, refresh }, result.status === "sent" ? result.data : undefined);
      return result;
    }
    // Whoever has left sees no form that spins, and would type it again.
    tellSending.current = () => {
      if (asked.isOver()) return;
      if (!queue) letArrive(rest.path);
      toast.show({ message: dots(label(now), t(queue ? "sending" : "sendingNow")), about, isLate: true });
    };
    if (isClosed.current) tellSending.current();
    const sending = makes
      ? send()
      : turnsOf(subjectOf(key)).take("save", fingerprintOf(write), [], ({ comes }) => send(comes));
    const isOver = () => {
      tellSending.current = undefined;
    };
    sending.then(isOver, isOver);
    try {
      const result = await sending;
      if (!asked.isOver()) accept(now, result, !asked.isInFront());
    } catch (failure) {
      if (!asked.isOver()) await refuse(failure, now, asked.isInFront());
    }
    store.set({ submitting: false });
  }

  function accept(sent: Values, result: WriteResult<Answer>, isLate: boolean): void {
    const isUntouched = store.get().values === sent;
    store.set({ baseline: sent, attempted: false, touched: [], server: {}, isSaved: isUntouched });
    setSavedHere(true);
    leave.allow();
    toast.clear(about);
    const tell = (message: string, tone?: "success") => toast.show({ message, tone, about: path, isLate });
    if (result.status === "queued") tell(options.queuedMessage ?? t("queued"));
    else if (result.status === "saved") tell(savedBefore?.(sent) ?? errors("idempotency_write_done"), "success");
    else tell(savedMessage?.(result.data, sent) ?? t("saved"), "success");
    onSaved(result.status === "sent" ? { status: "sent", data: result.data } : { status: result.status });
  }

  async function refuse(failure: unknown, sent: Values, isShown: boolean): Promise<void> {
    const isUnknown = isUnanswered(failure);
    setUnsure(isUnknown);
    // Whoever left meanwhile sees no form that the message could be about, and none where the same could be sent again.
    const text = isShown
      ? errorText(failure)
      : dots(label(sent), errorText(isUnknown ? ERROR_CODES.writeUnknown : failure));
    const tell = () => toast.show({ message: text, tone: "danger", about, isLate: !isShown, stays: !isShown });
    if (!isShown) {
      tell();
      void refreshed(key); // a refusal often means that somebody changed it
    }
    if (!(failure instanceof ApiError)) return tell();
    const isHandled = onError && (await onError(failure, sent).catch(() => false)) === true;
    if (isHandled) return;
    const { code, message, details } = failure;
    if (code === "erp_record_changed") return setChanged(true);
    if (code === "odoo_user_error") {
      setRefusal(message || errors("odoo_user_error"));
      return scrollToTop();
    }
    const blamed = options.refusedFor?.[code];
    if (blamed) {
      store.set({ server: { [blamed]: errorText(failure) } });
      if (!scrollTo([String(blamed)])) tell();
      return;
    }
    const refused = code === "validation_failed" ? refusedFields(details) : [];
    const { fields: own } = groupIssues(refused, Object.keys(sent));
    store.set({ server: Object.fromEntries(Object.entries(own).map(([name, issue]) => [name, textOf(issue)])) });
    if (!scrollTo(Object.keys(own))) tell(); // a field that isn't shown can't tell
  }

  return {
    ...fields,
    submitting: isSending,
    submit: () => work.first(submit),
    wait: work.wait,
    pending,
    isSent: !isBehind && isAllSent(unread),
    follow: core.follow,
    view: {
      scrollRef: core.scrollRef,
      body: core.body,
      network: networkOf(values, baseline),
      isMaking: fields.submitting && request(values, baseline).method === "POST",
      refusal,
      unanswered: isUnsure,
      changed: isChanged,
      closeChanged: () => setChanged(false),
      async reload() {
        const fresh = await reload?.();
        if (fresh) fields.reset(fresh);
        setRefusal(undefined);
      },
      leaving: leave.isAsking,
      confirmLeave: leave.confirm,
      stay: leave.stay,
    },
  };
}
