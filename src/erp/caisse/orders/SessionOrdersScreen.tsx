import Receipt from "lucide-react-native/icons/receipt";
import { useTranslations } from "use-intl";
import type { CaisseConfig } from "@/contract/caisse";
import { ListScreen, StateScreen, useList } from "@/erp/framework";
import { sessionOrderList, useCaisseConfig } from "../data";
import { useCaisseParams } from "../useCaisseParams";
import { OrderRow } from "./OrderRow";

/** What was sold in a register's session. */
export function SessionOrdersScreen() {
  const t = useTranslations("erp.caisse.orders");
  const { space, configId } = useCaisseParams();
  const query = useCaisseConfig(space, configId);
  if (!query.data) return <StateScreen query={query} title={t("title")} rows={5} />;
  return <SessionOrders space={space} register={query.data} />;
}

function SessionOrders({ space, register: { name, session } }: { space: string; register: CaisseConfig }) {
  const t = useTranslations("erp.caisse.orders");
  const list = useList({ ...sessionOrderList(space, session?.id), filterIn: false });
  const isNarrowed = !!list.q || list.filter !== "all";
  return (
    <ListScreen
      list={list}
      texts="erp.caisse.orders"
      words={{
        eyebrow: name,
        lead: session ? t("lead", { name: session.name }) : "",
        empty: t("emptyTitle"),
        emptyBody: t(isNarrowed ? "emptyFilter" : "emptyBody"),
      }}
      icon={Receipt}
      avatar
    >
      {(order) => <OrderRow space={space} order={order} />}
    </ListScreen>
  );
}
