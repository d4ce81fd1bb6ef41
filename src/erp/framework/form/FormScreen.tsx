import { type QueryObserverResult, useIsRestoring } from "@tanstack/react-query";
import { type Href, router, useNavigation } from "expo-router";
import Lock from "lucide-react-native/icons/lock";
import { type ReactNode, useEffect, useRef, useState } from "react";
import { useTranslations } from "use-intl";
import type { z } from "zod";
import type { AppRights, ErpContext } from "@/contract/fields";
import type { WriteFile } from "@/core/api";
import { ApiError } from "@/core/apiError";
import type { Wording } from "@/core/errorText";
import { leaveScreen } from "@/erp/framework/open";
import type { Place, RecordState } from "@/erp/framework/record/records";
import { useErpContext, useRights } from "@/erp/framework/space";
import { type Empty, StateScreen } from "@/erp/framework/states";
import { useConnectivity } from "@/offline/connectivity";
import { putAnswer, whileOnline } from "@/offline/reads";
import type { Icon } from "@/ui/icon";
import { Screen } from "@/ui/Screen";
import { SkeletonList } from "@/ui/SkeletonList";
import { useHasPassed } from "@/ui/useHasPassed";
import { type Form, type FormTexts, useBound, useFieldErrors } from "./bound";
import { RecordFormScreen } from "./RecordFormScreen";
import { type Network, type Saved, useRecordForm } from "./useRecordForm";

export type FormOptions<Values, Answer> = FormTexts<Values> & {
  /** The contract's rule for the body. */
  schema: z.ZodType;
  /**
   * The fields' values at the start, and again when a record that somebody else has changed is loaded anew. `typed`: what
   * stands in the form, where its starting values come late.
   */
  initial(record?: Answer, typed?: Values): Values;
  /** What is sent. `baseline` is what was stored; a new record has none. */
  body(values: Values, baseline?: Values): object;
  /** Names the write while it waits on the phone. */
  label(values: Values): string;
  savedMessage?(answer: Answer, sent: Values): string;
  /** What the person reads when an earlier try had been applied. Default: a common text. */
  savedBefore?(sent: Values): string;
  /** What the person reads when the write waits on the phone. Default: a common text. */
  queuedMessage?: string;
  /** Whether the write may wait for the network. Default: "queue", it may. */
  network?(values: Values, baseline?: Values): Network;
  /** True when the screen answers this refusal itself. Default: the form shows it. */
  onError?(error: ApiError, values: Values): Promise<boolean>;
  /** Refusals, by code, that belong under one field. */
  refusedFor?: Record<string, keyof Values>;
  /** Refusals, by code, that show what the space says of them. Default: our own texts. */
  serverWording?: Wording["serverWording"];
  /** Where to go once it is saved. Default: to the record, or back. */
  onSaved?(outcome: Saved<Answer>): void;
};
type FormScreenProps<Values, Answer> = FormOptions<Values, Answer> & {
  /** The record to edit. A place without a read is for something new. */
  record: Place<Answer> & Partial<RecordState<Answer>>;
  title: string;
  eyebrow?: string;
  saveLabel?: string;
  /** Default: a disk. */
  saveIcon?: Icon;
  /** Why nothing can be saved without the network. Default: a common text. */
  needsNetworkLabel?: string;
  /** Stands under the save button. */
  footer?(form: Form<Values>): ReactNode;
  /** The right in the app without which the form stays closed. Default: none is needed. */
  right?: keyof AppRights;
  /** The form waits until the right is known. Default: it opens meanwhile, and closes if the right is denied. */
  awaitsRight?: boolean;
  /** The answer to a creation only names the new record, whose page then reads it. Default: the answer is the record. */
  tellsId?: boolean;
  /** In place of `right`: the name under which the space allows new records of this kind. */
  creation?: NonNullable<ErpContext["create"]>[number];
  /** What shows when the right is missing. Default: a common text. */
  denied?: Partial<Empty>;
  /** Says why this record can't be edited. `now.denied` is what a missing right would show. Default: just that. */
  closed?(record: Answer, now: { denied?: Empty; pending: boolean }): Empty | false | undefined;
  /** An edit may be saved while an earlier one waits, because the record on screen has that one already. Default: it waits. */
  follows?: boolean;
  /** False while a starting value is looked up: a skeleton shows. Default: true. */
  ready?: boolean;
  /** False while a starting value couldn't be read. Once it is, the untouched fields take theirs. Default: true. */
  complete?: boolean;
  children(form: Form<Values>, values: Values): ReactNode;
};

const REFRESH_WAIT = 2000; // milliseconds that a form waits for newer values
const isNew = ({ key, query }: Place & { query?: unknown }) => !query || key.at(-1) === 0;

/** Creates or edits a record: a closed form says why, an open one stays open whatever becomes of the record. */
export function FormScreen<Values extends object, Answer>(props: FormScreenProps<Values, Answer>) {
  const [isOpen, setOpen] = useState(false);
  const gate = useGate(props, isOpen);
  if (!gate && !isOpen) setOpen(true);
  return gate ?? <OpenForm {...props} />;
}

/** The state that shows in place of the form; nothing once it is open. */
function useGate<Values extends object, Answer>(props: FormScreenProps<Values, Answer>, isOpen: boolean): ReactNode {
  const { record, right, awaitsRight, creation, denied, closed, ready = true, title, eyebrow } = props;
  const errors = useTranslations("errors");
  const { online } = useConnectivity();
  const [, , space = "", app = ""] = record.path.split("/");
  const rights = useRights(space, app, { when: right !== undefined });
  const context = useErpContext(space, { when: creation !== undefined });
  const allowed = context.data?.create;
  const isRestoring = useIsRestoring(); // nothing is asked meanwhile
  const hasWaited = useHasPassed(REFRESH_WAIT);
  const [wasGranted, setGranted] = useState(false);
  if (!wasGranted && right !== undefined && rights.data?.[right]) setGranted(true);
  const isDenied = right !== undefined && rights.data?.[right] === false;
  if (isOpen && (wasGranted || !isDenied)) return undefined;

  const { query, pending = false } = record;
  const data = query?.data;
  const isCreation = isNew(record);
  if (!isCreation && !data) return <StateScreen record={record as RecordState<unknown>} title={title} rows={5} />;

  const isRefreshing = !isCreation && !!query?.isFetching && online && !hasWaited;
  const isRightUnknown =
    (right !== undefined && (isRestoring || (!!awaitsRight && rights.isLoading))) ||
    (creation !== undefined && (isRestoring || context.isLoading));
  if (!ready || isRefreshing || isRightUnknown) {
    return (
      <Screen back title={title} eyebrow={eyebrow}>
        <SkeletonList rows={isCreation ? 3 : 5} avatar={false} />
      </Screen>
    );
  }
  const isRefused = isDenied || (isCreation && creation !== undefined && !!allowed && !allowed.includes(creation));
  const isReadOnly = !isCreation && right !== undefined && !writeDateOf(data).writeDate;
  const refusal: Empty | undefined =
    isRefused || isReadOnly ? { icon: Lock, title: errors("odoo_access_denied"), ...denied } : undefined;
  const reason = data && !isCreation && closed ? closed(data, { denied: refusal, pending }) : refusal;
  return reason ? (
    <StateScreen record={record as RecordState<unknown>} title={title} eyebrow={eyebrow} closed={reason} />
  ) : undefined;
}

function OpenForm<Values extends object, Answer>(props: FormScreenProps<Values, Answer>) {
  const { record, title, eyebrow, saveLabel, saveIcon, needsNetworkLabel, footer, follows, tellsId, children, ...own } =
    props;
  const { complete = true } = own;
  const navigation = useNavigation();
  const isCreation = isNew(record);
  // The record whose values are shown: its write date goes along.
  const [shown, setShown] = useState(isCreation ? undefined : record.query?.data);
  const [initial] = useState(() => own.initial(shown));
  const form = useRecordForm<Values, Answer>({
    schema: own.schema,
    initial,
    mode: shown && !follows ? "edit" : "create",
    isWriting: record.isWriting,
    network: (values, baseline) => own.network?.(values, shown && baseline) ?? "queue",
    request: (values, baseline) => ({
      method: shown ? "PATCH" : "POST",
      path: record.path,
      ...bodyAndFiles({ ...own.body(values, shown && baseline), ...(shown && writeDateOf(shown)) }),
    }),
    label: own.label,
    savedMessage: own.savedMessage,
    savedBefore: own.savedBefore,
    queuedMessage: own.queuedMessage,
    invalidate: [record.key, ...record.refresh], // the record too: an edit that waited changes it long after
    errorText: useFieldErrors(own),
    onError: own.onError,
    refusedFor: own.refusedFor,
    serverWording: own.serverWording,
    onSaved: own.onSaved ?? ((outcome) => leaveForm(record, outcome, navigation.isFocused(), tellsId)),
    reload: async () => {
      const read = await readAgain(record);
      setShown(read);
      return own.initial(read);
    },
  });
  // A write that was on its way when the form opened has changed the record since: saved with the old write date, the form
  // would be refused.
  const stored = isCreation ? undefined : record.query?.data;
  const wasPending = useRef(false);
  useEffect(() => {
    const mayDiffer = form.pending || wasPending.current;
    wasPending.current = form.pending;
    if (!mayDiffer || !stored || stored === shown) return;
    setShown(stored);
    form.follow(own.initial(stored));
  });
  // Opened while the network was away: what nobody touched begins now.
  const [isComplete, setComplete] = useState(complete);
  useEffect(() => {
    if (isComplete || !complete) return;
    setComplete(true);
    form.follow(own.initial(shown, form.values));
  });
  const bound = useBound(form, own, form.wait);
  return (
    <RecordFormScreen
      form={form}
      title={title}
      eyebrow={eyebrow}
      saveLabel={saveLabel}
      saveIcon={saveIcon}
      blocked={own.blocked?.(form.values)}
      needsNetworkLabel={needsNetworkLabel}
      footer={footer?.(bound)}
    >
      {children(bound, form.values)}
    </RecordFormScreen>
  );
}

/** The record as it is now. Where it can't be read this throws, and what was typed stays. */
async function readAgain<Answer>({ query }: Partial<RecordState<Answer>>): Promise<Answer> {
  let result: QueryObserverResult<Answer> | undefined;
  await whileOnline(Promise.resolve(query?.refetch().then((latest) => (result = latest))));
  if (!result?.isSuccess) throw result?.error ?? new ApiError(0, "network");
  return result.data;
}

const writeDateOf = (record: unknown): { writeDate?: string } => {
  const { writeDate } = (record ?? {}) as { writeDate?: string | null };
  return writeDate ? { writeDate } : {};
};

type Pick = WriteFile & { uri: string };
const isFile = (value: unknown): value is Pick => typeof value === "object" && value !== null && "uri" in value;

/** A value with a uri travels as the file part of its name. */
export function bodyAndFiles(values: object): { body: object; files?: WriteFile[] } {
  const entries = Object.entries(values);
  const files = entries.flatMap(([field, value]) => (isFile(value) ? [{ ...value, field }] : []));
  const body = Object.fromEntries(entries.filter(([, value]) => !isFile(value)));
  return files.length ? { body, files } : { body };
}

/** A new record takes the form's place; an edit goes back, or to its record; the rest goes back, or to the list. */
function leaveForm<Answer>(
  record: Place<Answer>,
  outcome: Saved<Answer>,
  isInFront: boolean,
  tellsId: boolean | undefined,
): void {
  const answer = outcome.status === "sent" ? (outcome.data as { id?: number } | null) : null;
  const edited = record.key.at(-1); // 0: none, the record is new
  const id = answer?.id ?? edited;
  if (answer?.id && !(tellsId && !edited)) putAnswer([...record.key.slice(0, -1), id], answer);
  if (!isInFront) return;
  const own = id && record.screen?.replace(/\[\w+\]$/, String(id));
  if (own && (!edited || !router.canGoBack())) router.replace(own as Href);
  else leaveScreen(record.list ?? "/accueil");
}
