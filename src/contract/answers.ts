// What the answers of a space are made of, and what the app knows of it at its start. No rules here: building them
// takes time, and the start doesn't need them.

export const IDEMPOTENCY_HEADER = "Idempotency-Key";
export const ERP_BUILTINS = ["discussions", "agenda", "todo", "contacts", "conges", "feuilles-de-temps"] as const;
export const ERP_CREATE_ACTIONS = [
  "invoice",
  "quotation",
  "lead",
  "purchase",
  "expense",
  "timesheet",
  "leave",
  "todo",
  "contact",
  "event",
] as const;

export type ListPage<Row> = { items: Row[]; total: number; offset: number };
export type Named = { id: number; name: string };
export type Money = { amount: number; currency: string; amountCdf?: number };
/** Dollars also in francs, where the rate is known. */
export function money(amount: number, currency: string, rate?: number | null): Money {
  return currency === "USD" && rate
    ? { amount, currency, amountCdf: Math.round(amount * rate * 100) / 100 }
    : { amount, currency };
}
export type LookupOption = { id: number; label: string; detail?: string | null; extra?: Record<string, unknown> };
export type RecordLink = { key: string; count: number; items: { id: number; label: string; state?: string }[] };
export const ERP_LINK_ITEMS_MAX = 20;
export const erpRecordLink = (key: string, count: number, items: RecordLink["items"]): RecordLink => ({
  key,
  count: Math.max(Math.trunc(count) || 0, items.length),
  items: items.slice(0, ERP_LINK_ITEMS_MAX),
});
export type DocumentLine = {
  id: number;
  kind: string;
  label: string;
  quantity: number;
  detail?: string | null;
  discount?: number;
  subtotal: Money;
};
export type ErpContext = {
  company: { name: string; currency: string; cdfRate: number | null };
  user: { name: string };
  apps: string[];
  builtins: string[];
  create?: (typeof ERP_CREATE_ACTIONS)[number][];
};
/** Another answer may be JSON too: {"message":"maintenance"}. */
export function isErpContext(answer: unknown): answer is ErpContext {
  const { company, apps, builtins } = (answer ?? {}) as Record<string, unknown>;
  return !!company && Array.isArray(apps) && Array.isArray(builtins);
}
export type AppRights = Record<"create" | "write" | "post" | "pay" | "offlinePay" | "accounting", boolean>;
