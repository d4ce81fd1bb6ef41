import type { CaisseCatalog, CaisseConfig, OfflinePass } from "@/contract/caisse";
import { CAISSE_OFFLINE_LIMITS } from "@/contract/caisseOffline";
import { type CaisseTotals, caisseOfflineTotals } from "@/contract/caisseTaxes";
import type { CaisseCart } from "../cart/cart";

/** An offline sale that the outbox still holds. */
export type PendingOfflineSale = {
  id: string; // the sale's key
  sessionId: number;
  soldAt: number;
  total: number;
  currency: string;
  cdfPerUsd: number | null;
};
export type OfflineSaleContext = {
  enabled: boolean; // at this register
  session: CaisseConfig["session"];
  pass?: OfflinePass | null;
  catalog?: CaisseCatalog;
  pending: PendingOfflineSale[]; // of the whole space, on this phone
  now: number; // the platform's time, which never goes back
  phone?: number; // what the phone's clock says, corrected
};
export type OfflineSaleBlock =
  | "disabled"
  | "session"
  | "no_pass"
  | "no_catalog"
  | "clock"
  | "catalog_stale"
  | "table"
  | "too_many"
  | "too_old"
  | "not_sellable"
  | "too_much";
export type OfflineSaleVerdict =
  { ok: true; totals: CaisseTotals } | { ok: false; block: OfflineSaleBlock; productId?: number };

const HOUR = 3_600_000;
const CLOCK_SLACK = 300_000;
const SLACK = 1e-9; // what adding up decimals leaves

const inUsd = (amount: number, currency: string, cdfPerUsd?: number | null) =>
  currency === "USD" ? amount : currency === "CDF" && cdfPerUsd ? amount / cdfPerUsd : 0;

/** May this cart be sold without the space? The first thing against it, or the sale's amounts. */
export function offlineSaleCheck(
  { enabled, session, pass, catalog, pending, now, phone = now }: OfflineSaleContext,
  { lines, tableId, orderId }: Pick<CaisseCart, "lines" | "tableId" | "orderId">,
): OfflineSaleVerdict {
  const { maxPendingSales, maxPendingHours, catalogMaxAgeHours, maxPendingUsd } = CAISSE_OFFLINE_LIMITS;
  const no = (block: OfflineSaleBlock, productId?: number): OfflineSaleVerdict => ({ ok: false, block, productId });
  if (!enabled) return no("disabled");
  if (session?.state !== "opened") return no("session");
  if (pass?.sessionId !== session.id) return no("no_pass");
  if (!catalog) return no("no_catalog");
  const fetchedAt = Date.parse(catalog.fetchedAt);
  if (phone < fetchedAt - CLOCK_SLACK || phone < now - CLOCK_SLACK) return no("clock");
  if (!(now - fetchedAt <= catalogMaxAgeHours * HOUR)) return no("catalog_stale"); // also when it is no date
  if (tableId || orderId) return no("table");
  if (pending.length >= maxPendingSales) return no("too_many");
  if (pending.some(({ soldAt }) => now - soldAt > maxPendingHours * HOUR)) return no("too_old");
  const totals = caisseOfflineTotals(catalog, lines);
  if (!totals.ok) return no("not_sellable", totals.productId);
  const waiting = pending.reduce((sum, { total, currency, cdfPerUsd }) => sum + inUsd(total, currency, cdfPerUsd), 0);
  const taken = waiting + inUsd(totals.due, totals.currency, catalog.rate.cdfPerUsd);
  return taken > maxPendingUsd + SLACK ? no("too_much") : { ok: true, totals };
}
