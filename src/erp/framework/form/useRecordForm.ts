import type { QueryKey } from "@tanstack/react-query";
import { useState } from "react";
import { Keyboard } from "react-native";
import { useTranslations } from "use-intl";
import type { z } from "zod";
import { ApiError } from "@/core/apiError";
import { sessions } from "@/core/auth/auth";
import { useErrorText } from "@/core/errorText";
import { decidedWrite } from "@/erp/framework/writes/decidedWrite";
import { isAt } from "@/erp/framework/writes/useWaiting";
import type { WriteRequest } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import type { WriteResult } from "@/offline/outbox/writes";
import { refreshed } from "@/offline/reads";
import { useDeciding } from "@/ui/deciding";
import { toast } from "@/ui/toast";
import { checkBody, groupIssues, refusedFields } from "./issues";
import { type ErrorText, type FormFields, useFields } from "./useFields";
import { useLeaveGuard } from "./useLeaveGuard";

export type Network = "queue" | "required";
export type Saved<Answer> = { status: "sent"; data: Answer } | { status: "saved" } | { status: "queued" };

export type RecordFormOptions<Values, Answer> = {
  schema: z.ZodType; // the contract's rule of the body
  initial: Values; // its keys are the form's fields
  mode: "create" | "edit"; // edit: nothing is saved while an earlier write of the record waits
  network: Network | ((values: Values, baseline: Values) => Network);
  request(values: Values, baseline: Values): WriteRequest;
  label(values: Values): string; // in the outbox
  invalidate: QueryKey[]; // the record, then what else shows it
  errorText?: ErrorText<Values>; // nothing: the text of the code
  savedMessage?(answer: Answer, sent: Values): string;
  queuedMessage?: string; // in place of the common one
  onSaved(outcome: Saved<Answer>): void; // the way out
  reload?(): Promise<Values>; // after a conflict
  onError?(error: ApiError, values: Values): Promise<boolean>; // true: handled
  refusedFor?: Record<string, keyof Values>; // codes that object to one field
};

export type RecordForm<Values> = FormFields<Values> & {
  pending: boolean;
  view: {
    network: Network;
    refusal?: string;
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
  const { schema, mode, request, label, invalidate, savedMessage, onSaved, reload, onError } = options;
  const t = useTranslations("app.form.record");
  const errors = useTranslations("errors");
  const errorText = useErrorText();
  useDeciding(true);
  const { items } = useOutbox();
  const check = (values: Values, baseline: Values) => {
    const checked = checkBody(schema, request(values, baseline).body);
    return "issues" in checked ? checked.issues : [];
  };
  const core = useFields(options.initial, check, options.errorText);
  const { fields, baseline, store, textOf, scrollTo, scrollToTop } = core;
  const { values } = fields;
  const [refusal, setRefusal] = useState<string>();
  const [isChanged, setChanged] = useState(false);
  const [savedHere, setSavedHere] = useState(false);
  const leave = useLeaveGuard(fields.dirty);

  const networkOf = (now: Values, before: Values) =>
    typeof options.network === "function" ? options.network(now, before) : options.network;
  const path = request(values, baseline).path.split("?")[0]!;
  const pending = mode === "edit" && !savedHere && items.some((item) => isAt(item.path, path));

  async function submit(): Promise<void> {
    const { values: now, baseline: before, submitting, isSaved } = store.get();
    if (submitting || pending || isSaved) return;
    Keyboard.dismiss(); // a field that has lost the focus shows what it stands for: that is what leaves
    setRefusal(undefined);
    const { body, ...rest } = request(now, before);
    const checked = checkBody(schema, body);
    if ("issues" in checked) {
      store.set({ attempted: true });
      const { fields: own, loose } = groupIssues(checked.issues, Object.keys(now));
      const [first] = [...loose, ...Object.values(own)];
      if (!scrollTo(Object.keys(own)) && first) toast.show({ message: textOf(first), tone: "danger", about: path });
      return;
    }
    store.set({ submitting: true });
    const session = sessions.current();
    const isOver = () => sessions.current() !== session; // somebody else may be signed in by then
    const [key = [], ...refresh] = invalidate;
    const queue = networkOf(now, before) === "queue" ? label(now) : undefined;
    const makes = rest.method === "POST" || undefined;
    try {
      const result = await decidedWrite<Answer>({ key, refresh }, { ...rest, body: checked.body }, { queue, makes });
      if (!isOver()) accept(now, result);
    } catch (failure) {
      if (!isOver()) await refuse(failure, now);
    }
    store.set({ submitting: false });
  }

  function accept(sent: Values, result: WriteResult<Answer>): void {
    const isUntouched = store.get().values === sent;
    store.set({ baseline: sent, attempted: false, touched: [], server: {}, isSaved: isUntouched });
    setSavedHere(true);
    leave.allow();
    if (result.status !== "queued") void refreshed(...invalidate);
    if (result.status === "queued") toast.show({ message: options.queuedMessage ?? t("queued"), about: path });
    else if (result.status === "saved")
      toast.show({ message: errors("idempotency_write_done"), tone: "success", about: path });
    else toast.show({ message: savedMessage?.(result.data, sent) ?? t("saved"), tone: "success", about: path });
    onSaved(result.status === "sent" ? { status: "sent", data: result.data } : { status: result.status });
  }

  async function refuse(failure: unknown, sent: Values): Promise<void> {
    const tell = () => toast.show({ message: errorText(failure), tone: "danger", about: path });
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
    submit,
    pending,
    view: {
      scrollRef: core.scrollRef,
      body: core.body,
      network: networkOf(values, baseline),
      refusal,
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
