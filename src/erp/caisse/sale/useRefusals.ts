import { useEffect } from "react";
import { useTranslations } from "use-intl";
import { getCart, onLockedWrite } from "../cart/carts";
import { tellTill } from "../tellTill";
import type { Till } from "./useTill";

/** What the cart's store refuses is told here, whoever asked for it. */
export function useRefusals({ cartKey, pending }: Pick<Till, "cartKey" | "pending">): void {
  const t = useTranslations("erp.caisse");
  const reason = t(pending?.state === "unknown" ? "sale.saleUnknown" : "sale.saleInFlight");
  const marked = t("offline.markedLocked");
  useEffect(
    () =>
      onLockedWrite((key) => {
        if (key === cartKey) tellTill(getCart(key).queuedSale ? marked : reason);
      }),
    [cartKey, reason, marked],
  );
}
