import { useEffect, useState } from "react";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseCatalog, CaisseConfig, OfflinePass } from "@/contract/caisse";
import { clockRead } from "@/core/serverClock";
import type { OutboxSnapshot } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import type { CaisseCart } from "../cart/cart";
import { useCaisseCatalog, useOfflinePass } from "../data";
import { offlineSalesOf } from "./offlineSale";
import { type OfflineSaleContext, type OfflineSaleVerdict, offlineSaleCheck } from "./offlineSaleCheck";

/** What the check needs, as the phone holds it now. The clock is read once for each screen. */
export function useOfflineSaleContext(
  space: string,
  configId: number,
  config: CaisseConfig | null | undefined,
): OfflineSaleContext {
  const { items, failed } = useOutbox();
  const session = config?.session ?? null;
  // Followed, not only looked up: they may come while the screen is open.
  const { data: catalog } = useCaisseCatalog(space, configId);
  const { data: pass } = useOfflinePass(space, config);
  const [clock, setClock] = useState(() => ({ now: Date.now(), phone: Date.now() }));
  useEffect(() => {
    let isShown = true;
    void clockRead().then((read) => isShown && setClock(read));
    return () => {
      isShown = false;
    };
  }, []);
  const pending = offlineSalesOf({ pending: items, failed }, space);
  return { enabled: !!config?.offline?.enabled, session, pass, catalog, pending, ...clock };
}

/** The same at this moment, for the press of a button. */
export function heldFor(
  space: string,
  configId: number,
  config: CaisseConfig | null | undefined,
  outbox: Pick<OutboxSnapshot, "pending" | "failed">,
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
