import { useQuery } from "@tanstack/react-query";
import type { CaissePreview } from "@/contract/caisse";
import { freshFor } from "@/offline/queryClient";
import { type CaisseCart, cartFingerprint, toOrderLines } from "../cart/cart";
import { followPrices } from "../cart/followPrices";
import { previewOrder } from "../requests";

/** What the space asks for the cart as it is now. Never an older answer: this is what the customer pays. */
export const usePreview = (space: string, configId: number, cartKey: string, cart: CaisseCart) =>
  useQuery<CaissePreview>({
    queryKey: ["erp", space, "caisse-preview", configId, cartFingerprint(cart)],
    async queryFn() {
      const preview = await previewOrder(space, {
        configId,
        lines: toOrderLines(cart),
        partnerId: cart.partner?.id ?? null,
        orderId: cart.orderId,
      });
      void followPrices(space, configId, cartKey, preview);
      return preview;
    },
    enabled: configId > 0 && cart.lines.length > 0,
    staleTime: freshFor(0),
    gcTime: 60_000,
    retry: false,
    meta: { persist: false },
  });
