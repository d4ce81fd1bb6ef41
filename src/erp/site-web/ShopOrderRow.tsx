import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import type { ShopOrderSummary } from "@/contract/siteWeb";
import { dayOf, useDates } from "@/core/dates";
import { openRecord } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useShopOrderStatus } from "./data";

export function ShopOrderRow({ space, order }: { space: string; order: ShopOrderSummary }) {
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  const { label, tone } = useShopOrderStatus()(order);
  const { id, reference, customer, date, total, state } = order;
  const isCart = state === "cart";
  return (
    <ListRow
      icon={isCart ? ShoppingCart : ShoppingBag}
      iconTone={isCart ? "neutral" : "brand"}
      title={customer || reference}
      meta={dots(reference, date && dates.dayMonth(dayOf(date)))}
      value={format(total.amount, total.currency)}
      valueCaption={cdf(total)}
      valueCaptionMono
      pill={label}
      pillTone={tone}
      onPress={() => openRecord(space, "shopOrder", id)}
    />
  );
}
