import { useState } from "react";
import { useTranslations } from "use-intl";
import { caisseKeys } from "@/contract/cacheKeys";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { success } from "../haptics";
import { putInCatalog, sellProduct } from "../requests";
import { tellTill } from "../tellTill";
import { useCaisseError } from "../useCaisseError";
import { type Offer, offerOf } from "./useOffer";
import type { Till } from "./useTill";

const SHEET_LEAVES = 300; // milliseconds: the price sheet comes when the other one is gone

/** Puts a product of the space on sale at this register, and one of it into the cart. */
export function useSellHere({ space, configId }: Till, offer: (offer: Offer) => boolean, onDone: () => void) {
  const t = useTranslations("erp.caisse.lookup");
  const errors = useTranslations("errors");
  const errorText = useCaisseError();
  const keys = useIntentKeys();
  const [selling, setSelling] = useState(false);

  async function sell(productId: number, categoryId?: number): Promise<void> {
    setSelling(true);
    try {
      const result = await sellProduct(space, configId, productId, keys, categoryId);
      onDone();
      if (result.status === "sent") {
        const product = result.data;
        putInCatalog(queryClient, space, configId, product);
        success();
        tellTill(t("sold", { name: product.name }), "success");
        if (product.askPrice) setTimeout(() => offer(offerOf(product)), SHEET_LEAVES);
        else offer(offerOf(product));
      } else {
        void queryClient.invalidateQueries({ queryKey: caisseKeys.catalog(space, configId) });
        tellTill(errors("idempotency_write_done"), "success");
      }
    } catch (failure) {
      tellTill(errorText(failure));
    }
    setSelling(false);
  }
  return { selling, sell };
}
