import { useLocalSearchParams } from "expo-router";
import Receipt from "lucide-react-native/icons/receipt";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { ListScreen, useList } from "@/erp/framework";
import { orderList, useCaisseConfigs } from "../data";
import { RegisterChips } from "../RegisterChips";
import { intParam, useCaisseParams } from "../useCaisseParams";
import { OrderRow } from "./OrderRow";

/** The orders of every register. */
export function AllOrdersScreen() {
  const t = useTranslations("erp.caisse.all");
  const orders = useTranslations("erp.caisse.orders");
  const { space } = useCaisseParams();
  const { caisse } = useLocalSearchParams();
  const [register, setRegister] = useState(() => intParam(caisse));
  const configs = useCaisseConfigs(space).data;
  const list = useList(orderList(space, register || null));
  const isNarrowed = !!list.q || list.filter !== "all" || register > 0;
  return (
    <ListScreen
      list={list}
      texts="erp.caisse.orders"
      words={{
        title: t("ordersTitle"),
        eyebrow: t("eyebrow"),
        lead: "",
        empty: list.q ? t("ordersEmptySearch", { q: list.q }) : orders("emptyTitle"),
        emptyBody: isNarrowed ? orders("emptyFilter") : t("ordersEmptyBody"),
      }}
      icon={Receipt}
      avatar
      readOnly
      chips={<RegisterChips configs={configs} value={register} onChange={setRegister} />}
    >
      {(order) => <OrderRow space={space} order={order} anyRegister />}
    </ListScreen>
  );
}
