import { money } from "@/contract/answers";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseSession } from "@/contract/caisse";
import type { CaisseOfflineOrder } from "@/contract/caisseOffline";
import { cents } from "@/core/round";
import { onConfirmed } from "@/offline/outbox/phoneOutbox";
import { spaceOf } from "@/offline/outbox/records";
import { queryClient } from "@/offline/queryClient";
import { putAnswer } from "@/offline/reads";

// Loaded at each start: the rules of offline sales stay out of it.

type Drawer = Pick<CaisseSession, "expectedCash">;
type Taken = Pick<CaisseOfflineOrder, "total" | "currency"> & { cdfPerUsd?: number | null };

/** With the cash of sales that the space's figure lacks. What is sold without a network is paid in cash. */
export function withCash<Session extends Drawer>(session: Session, sales: Taken[]): Session {
  const { expectedCash } = session;
  const own = sales.filter(({ currency }) => currency === expectedCash?.currency);
  if (!expectedCash || !own.length) return session;
  const amount = own.reduce((sum, { total }) => sum + total, expectedCash.amount);
  return { ...session, expectedCash: money(cents(amount), expectedCash.currency, own.at(-1)!.cdfPerUsd) };
}

/**
 * A sale that the space has entered leaves the outbox. The phone's copy of its session takes the cash over in the same step:
 * between the two it would be missing from the drawer until the session is read again.
 */
export function followConfirmedSales(): () => void {
  return onConfirmed("caisse_sale", (item) => {
    const { sessionId, rate, ...sale } = item.body as CaisseOfflineOrder;
    const key = caisseKeys.session(spaceOf(item), sessionId);
    const held = queryClient.getQueryData<CaisseSession>(key);
    if (held) putAnswer(key, withCash(held, [{ ...sale, cdfPerUsd: rate?.cdfPerUsd }]));
  });
}
