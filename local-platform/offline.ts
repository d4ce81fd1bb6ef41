// What phones took without a network. Money that can't be written down as it was taken is set aside for a reviewer.
import { ERROR_CODES } from "../src/contract/errors";
import {
  type OfflineEntryStatus,
  type OfflineReviewEntry,
  type OfflineReviewKind,
  type OfflineReviewList,
  offlineEntryKeySchema,
  offlineReviewDismissSchema,
  offlineReviewQuerySchema,
  offlineReviewRecordSchema,
} from "../src/contract/offlineReview";
import { check } from "./check";
import { now } from "./clock";
import type { Domain } from "./domain";
import { type Refusal, refuse } from "./refusals";
import { get, post, type Route, type Schema, type SpaceCall } from "./routes";
import { type Row, table } from "./store";

type Taken = { clientKey: string; amount?: number; total?: number; currency: string }; // a payment's amount, a sale's total
type Entry = Row &
  Omit<OfflineReviewEntry, "id" | "recordable"> & { key: string; login: string; recordId: number; body: Taken };
export const offlineEntries = table<Entry>("offline-entry");

/** What a domain does with one kind of them. */
export type OfflineRule = {
  path: string; // where they arrive
  schema: Schema;
  reference(recordId: number, body: never, call: SpaceCall): string | null;
  /** Applies it, perhaps with remarks, or returns why it must be reviewed instead. */
  apply(recordId: number, body: never, call: SpaceCall): string | string[] | undefined;
  /** A reviewer wants it recorded all the same. Returns what stands against it. */
  record(recordId: number, body: never, target: "rescue" | "open", call: SpaceCall): string | undefined;
};

const REFUSALS = {
  pos_order: { mismatch: "caisse_offline_key_mismatch", conflict: "caisse_offline_key_conflict" },
  invoice_payment: { mismatch: "invoice_offline_key_mismatch", conflict: "invoice_offline_key_conflict" },
} as const;
const sameKey = (key: string) => (entry: Entry) => entry.key.toLowerCase() === key.toLowerCase();

function receive(kind: OfflineReviewKind, rule: OfflineRule, body: Taken, call: SpaceCall) {
  const { space, params, key } = call;
  const recordId = Number(params.id);
  if (key !== body.clientKey) refuse(REFUSALS[kind].mismatch);
  const former = offlineEntries(space).where(sameKey(key))[0];
  if (former && former.reason !== "refused") refuse(REFUSALS[kind].conflict);
  const reference = rule.reference(recordId, body as never, call);
  const outcome = rule.apply(recordId, body as never, call) ?? [];
  const [reason, flags] = typeof outcome === "string" ? [outcome, []] : [null, outcome];
  const state = reason ? ("to_review" as const) : ("recorded" as const);
  const entry = { ...entryOf(kind, body, call), reference, reason, flags, state };
  if (former) offlineEntries(space).change(former, { ...entry, detail: null });
  else offlineEntries(space).add(entry);
  return { state: entry.state, reason };
}

/** The phone is told, and keeps it; the reviewer sees that money was taken. */
function noteUnreadable(kind: OfflineReviewKind, { code }: Refusal, body: Partial<Taken>, call: SpaceCall) {
  if (code !== ERROR_CODES.validationFailed || !call.key) return;
  if (offlineEntries(call.space).where(sameKey(call.key)).length) return;
  const amount = Number(body.amount ?? body.total) || 0;
  const taken = { clientKey: call.key, amount, currency: String(body.currency ?? "") };
  offlineEntries(call.space).add({ ...entryOf(kind, taken, call), reason: "refused", detail: code });
}

const entryOf = (kind: OfflineReviewKind, body: Taken, { key, user, params }: SpaceCall) => ({
  key,
  kind,
  body,
  recordId: Number(params.id),
  amount: body.amount ?? body.total ?? 0,
  currency: body.currency,
  login: user.login,
  author: user.name,
  receivedAt: now().toISOString(),
  state: "to_review" as const,
  reference: null,
  reason: null,
  detail: null,
  flags: [],
  note: null,
});

const isRecordable = ({ state, reason }: Entry) => state === "to_review" && reason !== "refused";
const shown = (entry: Entry): OfflineReviewEntry => {
  const { key, login, recordId, body, writeDate, ...told } = entry;
  return { ...told, recordable: isRecordable(entry) };
};

/** Without a right: who lost it meanwhile has taken the money all the same. */
const arrivalOf = ([kind, rule]: [string, OfflineRule]) =>
  post(rule.path, rule.schema, (body, call) => receive(kind as OfflineReviewKind, rule, body as Taken, call), {
    onRefusal: (refusal, body, call) =>
      noteUnreadable(kind as OfflineReviewKind, refusal, (body ?? {}) as Partial<Taken>, call as SpaceCall),
  });

export function offlineRoutes(domains: Domain[]): Route[] {
  const rules: NonNullable<Domain["offline"]> = Object.assign({}, ...domains.map(({ offline }) => offline));
  const arrivals = domains.flatMap(({ app, offline = {} }) =>
    Object.entries(offline).map((entry) => ({ ...arrivalOf(entry), app })),
  );
  const entryUnderReview = ({ space, user, params }: SpaceCall) => {
    if (!user.isManager) refuse("offline_review_forbidden", undefined, 403);
    const entry = offlineEntries(space).find(Number(params.id)) ?? refuse("offline_review_not_found", undefined, 404);
    return entry.state === "to_review" ? entry : refuse("offline_review_already_resolved");
  };
  return [
    ...arrivals,
    get("offline/entries/:key", null, (_, { space, params }): OfflineEntryStatus => {
      const key = check(offlineEntryKeySchema, params.key) as string;
      return { known: offlineEntries(space).where(sameKey(key)).length > 0 };
    }),
    get("offline/review", offlineReviewQuerySchema, ({ kind }, { space, user }): OfflineReviewList => {
      const canReview = !!user.isManager;
      const newestFirst = offlineEntries(space)
        .where((entry) => entry.kind === kind)
        .reverse();
      const listed = (isIn: (entry: Entry) => unknown) => newestFirst.filter(isIn).map(shown);
      return {
        canReview,
        toReview: listed(({ state }) => canReview && state === "to_review"),
        toCheck: listed(({ state, flags }) => canReview && state === "recorded" && flags.length),
        mine: listed(({ login, reason }) => login === user.login && reason),
      };
    }),
    post("offline/review/:id/record", offlineReviewRecordSchema, ({ target }, call) => {
      const entry = entryUnderReview(call);
      const problem = isRecordable(entry)
        ? rules[entry.kind]!.record(entry.recordId, entry.body as never, target, call)
        : "not_recordable";
      if (problem) refuse("offline_review_failed", { reason: problem });
      return shown(offlineEntries(call.space).change(entry, { state: "resolved" }));
    }),
    post("offline/review/:id/dismiss", offlineReviewDismissSchema, ({ note }, call) =>
      shown(offlineEntries(call.space).change(entryUnderReview(call), { state: "dismissed", note })),
    ),
  ];
}
