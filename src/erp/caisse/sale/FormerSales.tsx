import { useTranslations } from "use-intl";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { Button } from "@/ui/Button";
import { CalmNotices } from "@/ui/CalmNotices";
import { spacing } from "@/ui/theme";
import { cartKey } from "../cart/cart";
import { cart, useCart } from "../cart/carts";
import { PendingSaleNotice } from "../cart/PendingSaleNotice";
import { formerSalesOf } from "../cart/saleOutcome";
import { Notice } from "../Notice";
import type { Till } from "./useTill";

/** At the counter: the sales still on their way while the next customers are served, and whether the cart was one of them. */
export function FormerSales({ till }: { till: Till }) {
  const t = useTranslations("erp.caisse");
  const { space, configId, cartKey: key } = till;
  const { returned } = useCart(key);
  const { pending } = formerSalesOf(useOutbox().inflight, cartKey(space, configId));
  const notices = pending.map((sale) => ({
    id: `${sale.entry.id} ${sale.state}`,
    notice: <PendingSaleNotice key={sale.entry.id} sale={sale} space={space} configId={configId} />,
  }));
  if (returned) {
    const takeUp = <Button label={t("offline.resume")} variant="neutral" size="md" onPress={() => cart.takeUp(key)} />;
    const notice = (
      <Notice key={key} tone="info" action={takeUp}>
        {t(returned === "refused" ? "sale.cartReturned" : "sale.cartUnsure")}
      </Notice>
    );
    notices.push({ id: `${key} ${returned}`, notice });
  }
  return <CalmNotices notices={notices} style={{ gap: spacing.sm }} />;
}
