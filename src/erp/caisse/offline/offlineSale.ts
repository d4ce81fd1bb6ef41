import { caisseKeys, homeKey } from "@/contract/cacheKeys";
import type { CaisseCatalog, OfflinePass } from "@/contract/caisse";
import { type CaisseOfflineOrder, caisseOfflineReference } from "@/contract/caisseOffline";
import type { CaisseTotals } from "@/contract/caisseTaxes";
import { ApiError } from "@/core/apiError";
import { serial } from "@/core/async";
import { localStore } from "@/core/localStore";
import { enqueue, getOutbox } from "@/offline/outbox/phoneOutbox";
import { isDeadEnd, type OutboxItem, type OutboxSnapshot } from "@/offline/outbox/records";
import { queryClient } from "@/offline/queryClient";
import type { CaisseCart } from "../cart/cart";
import { tillPath } from "../data";
import type { PendingOfflineSale } from "./offlineSaleCheck";
import { type OfflineTicketView, offlineTicketsKey } from "./offlineTicket";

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

const SAME_PRICE = 1e-9;

export const offlineOrdersPath = (space: string): string => tillPath(space, "offline-orders");
type Held = Pick<OutboxSnapshot, "pending" | "failed">;

const itemsIn = ({ pending, failed }: Held, space: string) =>
  [...pending, ...failed].filter(({ kind, path }) => kind === "caisse_sale" && path === offlineOrdersPath(space));

const salesIn = (outbox: Held, space: string, sessionId: number | undefined, areStuck: boolean) =>
  itemsIn(outbox, space)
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

/** The highest number on the tickets that the phone still has. Its copies lie beside the cashier's pass, and go with it. */
function lastTicketSeq(space: string, sessionId: number, login: number): number {
  const waiting = itemsIn(getOutbox(), space).map(({ body }) => body as CaisseOfflineOrder);
  const tickets = queryClient.getQueriesData<OfflineTicketView>({ queryKey: offlineTicketsKey(space) });
  const series = caisseOfflineReference(sessionId, login, 0).slice(0, -"0000".length);
  const references = [...waiting, ...tickets.map(([, ticket]) => ticket)].map((sale) => sale?.reference ?? "");
  const ours = references.filter((reference) => reference.startsWith(series));
  return Math.max(0, ...ours.map((reference) => Number(reference.slice(series.length))));
}

const inTurn = serial();

/** The phone's next ticket number for a session and a cashier. Fails when the phone can't keep it: no number is used then. */
export function nextTicketSeq(outboxKey: string, space: string, sessionId: number, login: number): Promise<number> {
  const key = `tembra.caisse.seq.${outboxKey}.${space}.${sessionId}.${login}`;
  return inTurn(async () => {
    // A damaged count is gone. Begun at 1 again, it would give numbers that the space has: it sets such sales aside.
    const last = (await localStore.readJSON<number>(key)) ?? lastTicketSeq(space, sessionId, login);
    const next = last + 1;
    await localStore.putJSON(key, next).catch(() => {
      throw new ApiError(0, "outbox_not_saved", "Le téléphone n'a pas pu garder le numéro du ticket");
    });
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
    rate: { cdfPerUsd: catalog.rate.cdfPerUsd || null, date: catalog.rate.date }, // absent where the space has none
    catalogAt: catalog.fetchedAt,
  };
}

export const enqueueOfflineSale = (space: string, body: CaisseOfflineOrder, label: string): Promise<OutboxItem> =>
  enqueue({
    id: body.clientKey,
    request: { method: "POST", path: offlineOrdersPath(space), body },
    label,
    // The space may set it aside.
    invalidate: [[...caisseKeys.all(space)], [...caisseKeys.review(space, "pos_order")], [...homeKey(space)]],
    kind: "caisse_sale",
  });
