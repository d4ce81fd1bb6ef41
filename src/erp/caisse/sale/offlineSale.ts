import { useEffect, useState } from "react";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseCatalog, CaisseConfig, OfflinePass } from "@/contract/caisse";
import { CAISSE_OFFLINE_LIMITS, type CaisseOfflineOrder, caisseOfflineReference } from "@/contract/caisseOffline";
import { type CaisseTotals, caisseOfflineTotals } from "@/contract/caisseTaxes";
import { serial } from "@/core/async";
import { localStore } from "@/core/localStore";
import { clockRead } from "@/core/serverClock";
import { enqueue } from "@/offline/outbox/phoneOutbox";
import { isDeadEnd, type OutboxItem, type OutboxSnapshot } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { tillPath } from "../data";
import type { CaisseCart } from "./cart";

export { clockNow, clockRead } from "@/core/serverClock";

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
export type OfflineSaleInput = {
  clientKey: string;
  pass: OfflinePass;
  seq: number;
  configId: number;
  catalog: CaisseCatalog;
  cart: CaisseCart;
  totals: CaisseTotals;
  cash: CaisseOfflineOrder["cash"];
  now: number;
};

const HOUR = 3_600_000;
const CLOCK_SLACK = 300_000;
const SAME_PRICE = 1e-9;

const inUsd = (amount: number, currency: string, cdfPerUsd: number | null) =>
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
  return taken > maxPendingUsd + SAME_PRICE ? no("too_much") : { ok: true, totals };
}

export const offlineOrdersPath = (space: string): string => tillPath(space, "offline-orders");
type Held = Pick<OutboxSnapshot, "pending" | "failed">;

const salesIn = ({ pending, failed }: Held, space: string, sessionId: number | undefined, areStuck: boolean) =>
  [...pending, ...failed]
    .filter(({ kind, path }) => kind === "caisse_sale" && path === offlineOrdersPath(space))
    .filter((item) => isDeadEnd(item) === areStuck)
    .map(pendingSale)
    .filter((sale) => sessionId === undefined || sale.sessionId === sessionId);

function pendingSale({ id, body, createdAt }: OutboxItem): PendingOfflineSale {
  const { sessionId, soldAt, total, currency, rate } = body as CaisseOfflineOrder;
  return {
    id,
    sessionId,
    soldAt: Date.parse(soldAt) || createdAt,
    total,
    currency,
    cdfPerUsd: rate?.cdfPerUsd ?? null,
  };
}

/** The offline sales still on their way. */
export const offlineSalesOf = (outbox: Held, space: string, sessionId?: number) =>
  salesIn(outbox, space, sessionId, false);
/** Those that sending again can't mend. */
export const stuckSalesOf = (outbox: Held, space: string, sessionId?: number) =>
  salesIn(outbox, space, sessionId, true);

/** What the check needs, as the phone holds it now. The clock is read once for each screen. */
export function useOfflineSaleContext(
  space: string,
  configId: number,
  config: CaisseConfig | null | undefined,
): OfflineSaleContext {
  const { items, failed } = useOutbox();
  const [clock, setClock] = useState(() => ({ now: Date.now(), phone: Date.now() }));
  useEffect(() => {
    let isShown = true;
    void clockRead().then((read) => isShown && setClock(read));
    return () => {
      isShown = false;
    };
  }, []);
  return { ...heldFor(space, configId, config, { pending: items, failed }), ...clock };
}

/** Read afresh each time: a catalogue or a pass may have come meanwhile. */
export function heldFor(
  space: string,
  configId: number,
  config: CaisseConfig | null | undefined,
  outbox: Held,
): Omit<OfflineSaleContext, "now" | "phone"> {
  const session = config?.session ?? null;
  return {
    enabled: !!config?.offline?.enabled,
    session,
    pass: session && queryClient.getQueryData<OfflinePass>(caisseKeys.pass(space, session.id)),
    catalog: queryClient.getQueryData<CaisseCatalog>(caisseKeys.catalog(space, configId)),
    pending: offlineSalesOf(outbox, space),
  };
}

/** The verdict as it stands, or null without a register. */
export function useOfflineSaleCheck(
  space: string,
  configId: number,
  config: CaisseConfig | null | undefined,
  cart: CaisseCart,
): OfflineSaleVerdict | null {
  const context = useOfflineSaleContext(space, configId, config);
  return config ? offlineSaleCheck(context, cart) : null;
}

const inTurn = serial();

/** The phone's next ticket number for a session and a cashier. Fails when the phone can't keep it: no number is used then. */
export function nextTicketSeq(outboxKey: string, space: string, sessionId: number, login: number): Promise<number> {
  const key = `tembra.caisse.seq.${outboxKey}.${space}.${sessionId}.${login}`;
  return inTurn(async () => {
    const next = ((await localStore.readJSON<number>(key)) ?? 0) + 1;
    await localStore.putJSON(key, next);
    return next;
  });
}

/** The sale as the space will receive it. */
export function buildOfflineSale(input: OfflineSaleInput): CaisseOfflineOrder {
  const { clientKey, pass, seq, configId, catalog, cart, totals, cash, now } = input;
  const soldAt = new Date(now).toISOString();
  const products = new Map(catalog.products.map((product) => [product.id, product]));
  return {
    clientKey,
    reference: caisseOfflineReference(pass.sessionId, pass.login, seq),
    sessionId: pass.sessionId,
    configId,
    soldAt,
    sentAt: soldAt,
    lines: cart.lines.map(({ productId, qty, discount, price, priceSet }, index) => {
      const product = products.get(productId);
      const isListPrice = !priceSet && !!product && Math.abs(price - product.price.amount) < SAME_PRICE;
      return {
        productId,
        qty,
        ...(discount && { discount }),
        price,
        sig: (isListPrice && product.sig) || null,
        total: totals.lines[index]!.total,
      };
    }),
    total: totals.due,
    currency: totals.currency,
    cash,
    partnerId: cart.partner?.id ?? null,
    rate: catalog.rate,
    catalogAt: catalog.fetchedAt,
  };
}

export const enqueueOfflineSale = (space: string, body: CaisseOfflineOrder, label: string): Promise<OutboxItem> =>
  enqueue({
    id: body.clientKey,
    request: { method: "POST", path: offlineOrdersPath(space), body },
    label,
    invalidate: [[...caisseKeys.all(space)]],
    kind: "caisse_sale",
  });
