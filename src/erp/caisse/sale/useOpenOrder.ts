import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useTranslations } from "use-intl";
import type { CaisseOrder } from "@/contract/caisse";
import { ApiError } from "@/core/apiError";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { toast } from "@/ui/toast";
import { isAsKept } from "../cart/cartOfOrder";
import { cart, followCart, getCart, isCartLocked, useCartsReady } from "../cart/carts";
import { isOnItsWay } from "../cart/saleOutcome";
import { tellTill } from "../tellTill";
import { useCaisseError } from "../useCaisseError";
import { learnDishes, takeUp } from "./catchUp";
import { type OpeningState, type OrderRead, openOrder } from "./openOrder";
import type { Till } from "./useTill";

/** Prepares the cart for each opening of the sale screen. */
export function useOpenOrder(till: Till) {
  const { cartKey, newOrder, orderId, tableId, online, catalog, order: copy } = till;
  const t = useTranslations("erp.caisse.sale");
  const cartTexts = useTranslations("erp.caisse.cart");
  const errors = useTranslations("errors");
  const errorText = useCaisseError();
  const isReady = useCartsReady();
  const { inflight } = useOutbox();
  const isSettling = isOnItsWay(inflight, cartKey, orderId);
  const { read, error, retry } = useOrderRead(till, online && isReady && !isSettling);
  const [state, setState] = useState<OpeningState>(orderId ? "loading" : "open");
  const taken = useRef<CaisseOrder>(undefined);
  const doneWith = useRef<string>(undefined); // a cart without an order: there is nothing to follow
  const isCatalogMissing = till.catalogQuery.isError;
  // Beside what the till says: that the order could not be kept stays to be read.
  const tellChange = useEffectEvent(() =>
    toast.show({ message: cartTexts("changedElsewhere"), tone: "neutral", about: "order" }),
  );
  const tellClosed = useEffectEvent(() => tellTill(errors("caisse_order_not_draft"), "neutral"));

  useEffect(() => {
    if (!isReady) return;
    const seen = { newOrder, orderId, tableId, online, isSettling, read, copy, catalog, isCatalogMissing };
    /** What it does to the cart makes it look again. */
    function look(): void {
      if (doneWith.current === cartKey) return;
      const now = getCart(cartKey);
      const next = openOrder(now, { ...seen, taken: taken.current });
      if ((next === "reset" || typeof next === "object") && isCartLocked(cartKey)) return; // being sent: looked at again after
      if (next === "reset") {
        // Else the cart would empty before the waiter's eyes, or under a payment. Their own sale leaves it without an order.
        if (taken.current && now.orderId) tellClosed();
        cart.reset(cartKey, tableId);
      } else if (typeof next === "object") {
        // Somebody looks at it, or has put something to it.
        const isWatched = now.orderId === orderId && now.lines.length > 0 && (!!taken.current || !isAsKept(now));
        taken.current = next.order;
        if (takeUp(cartKey, next.order, next.prices) && isWatched) tellChange();
      } else {
        if (next === "open" && typeof read === "object") taken.current = read;
        if (next === "ask") taken.current = undefined; // once the cart is emptied, the order comes as it is now
        if (next === "open" && !orderId) doneWith.current = cartKey;
        setState(next);
      }
    }
    const stop = followCart(cartKey, look);
    look();
    return stop;
  }, [isReady, cartKey, newOrder, orderId, tableId, online, isSettling, read, copy, catalog, isCatalogMissing]);

  const reasons = {
    open: () => undefined,
    offline: () => undefined,
    ask: () => t("loadingOrder"),
    loading: () => t("loadingOrder"),
    unread: () => t("unreadOrder"),
    failed: () => errorText(error),
    closed: () => errors("caisse_order_not_draft"),
  };
  return {
    state,
    /** Why nothing is added, kept or charged yet. */
    blocked: reasons[state](),
    retry,
  };
}
export type OrderOpening = ReturnType<typeof useOpenOrder>;

type Result = { read?: OrderRead; error?: unknown };

/** Reads the order while it `may`: a colleague may have added to it since the phone last did, or charged it. */
function useOrderRead({ space, configId, orderId, orderQuery }: Till, may: boolean): Result & { retry(): void } {
  const [result, setResult] = useState<Result>({});
  const isRead = !!result.read;
  const ask = useEffectEvent(() => orderQuery.refetch({ cancelRefetch: false }));
  useEffect(() => {
    if (!may) setResult({});
    if (!may || !orderId || isRead) return;
    let isWanted = true;
    void ask().then(async ({ data, error }) => {
      if (data && !error) await learnDishes(space, configId, data);
      const isGone = error instanceof ApiError && error.status === 404;
      if (isWanted) setResult(error ? { read: isGone ? "gone" : "failed", error } : { read: data });
    });
    return () => {
      isWanted = false;
    };
  }, [space, configId, orderId, may, isRead]);
  const { data, isError } = orderQuery;
  // From then on what the query reads by itself counts: a colleague may add to the order while it lies open here.
  const isFollowed = typeof result.read === "object" || (result.read === "failed" && !isError);
  return { ...(may && result), ...(may && isFollowed && { read: data ?? result.read }), retry: () => setResult({}) };
}
