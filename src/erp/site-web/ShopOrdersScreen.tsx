import Lock from "lucide-react-native/icons/lock";
import SearchX from "lucide-react-native/icons/search-x";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import { useTranslations } from "use-intl";
import { ListScreen, useList, useSpace } from "@/erp/framework";
import { shopOrderList } from "./data";
import { ShopOrderRow } from "./ShopOrderRow";

/** What customers ordered on the website, and what they still have in their carts. */
export function ShopOrdersScreen() {
  const t = useTranslations("erp.site-web");
  const space = useSpace();
  const list = useList(shopOrderList(space));
  const { q } = list;
  return (
    <ListScreen
      list={list}
      texts="erp.site-web.orders"
      words={q ? { empty: t("orders.noMatch", { q }), emptyBody: "" } : {}}
      icon={q ? SearchX : ShoppingBag}
      avatar
      denied={{ icon: Lock, title: t("shop.forbiddenTitle"), body: t("shop.forbidden") }}
      readOnly
    >
      {(order) => <ShopOrderRow space={space} order={order} />}
    </ListScreen>
  );
}
