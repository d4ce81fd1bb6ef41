import { useTranslations } from "use-intl";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { Button } from "@/ui/Button";
import { CalmNotices } from "@/ui/CalmNotices";
import { spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { cartKey } from "../cart/cart";
import { cartAmounts } from "../cart/cartAmounts";
import { cart, getCart, useReturnedCarts } from "../cart/carts";
import { PendingSaleNotice } from "../cart/PendingSaleNotice";
import { formerSalesOf } from "../cart/saleOutcome";
import { Notice } from "../Notice";
import type { Till } from "./useTill";

/** At the counter: the sales still on their way while the next customers are served, and the carts that came back. */
export function FormerSales({ till }: { till: Till }) {
  const { space, configId, cartKey: inHand } = till;
  const { pending } = formerSalesOf(useOutbox().inflight, cartKey(space, configId));
  const notices = [
    ...pending.map((sale) => ({
      id: `${sale.entry.id} ${sale.state}`,
      notice: <PendingSaleNotice key={sale.entry.id} sale={sale} space={space} configId={configId} />,
    })),
    ...useReturnedCarts(space, configId).map((key) => ({
      id: `${key} ${key === inHand}`,
      notice: <ReturnedCart key={key} till={till} returned={key} />,
    })),
  ];
  return <CalmNotices notices={notices} style={{ gap: spacing.sm }} />;
}

function ReturnedCart({ till, returned }: { till: Till; returned: string }) {
  const t = useTranslations("erp.caisse");
  const { format } = useMoneyFormat();
  const amount = format(cartAmounts(getCart(returned), till.catalog).total, till.currency);
  if (returned !== till.cartKey) return <Notice tone="info">{t("sale.cartWaits", { amount })}</Notice>;
  return (
    <Notice
      tone="info"
      action={<Button label={t("offline.resume")} variant="neutral" size="md" onPress={() => cart.takeUp(returned)} />}
    >
      {t(getCart(returned).returned === "unsure" ? "sale.cartUnsure" : "sale.cartReturned")}
    </Notice>
  );
}
