import { useTranslations } from "use-intl";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { Lasting } from "@/ui/Lasting";
import { spacing } from "@/ui/theme";
import { cartKey } from "../cart/cart";
import { useCart } from "../cart/carts";
import { PendingSaleNotice } from "../cart/PendingSaleNotice";
import { formerSalesOf } from "../cart/saleOutcome";
import { Notice } from "../Notice";
import type { Till } from "./useTill";

/** At the counter: the sales still on their way while the next customers are served, and whether the cart was one of them. */
export function FormerSales({ till }: { till: Till }) {
  const t = useTranslations("erp.caisse.sale");
  const { space, configId, cartKey: key } = till;
  const { returned, lines } = useCart(key);
  const { pending } = formerSalesOf(useOutbox().inflight, cartKey(space, configId));
  const isBack = !!returned && lines.length > 0;
  return (
    <Lasting comesUnseen style={{ gap: spacing.sm }}>
      {(isBack || pending.length > 0) && (
        <>
          {pending.map((sale) => (
            <PendingSaleNotice key={sale.entry.id} sale={sale} space={space} configId={configId} />
          ))}
          {isBack && <Notice tone="info">{t("cartReturned")}</Notice>}
        </>
      )}
    </Lasting>
  );
}
