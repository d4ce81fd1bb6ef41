import { useTranslations } from "use-intl";
import { useErpContext } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { useCartInHand, useCartOrder } from "../cart/carts";
import { usePendingSale } from "../cart/useSaleOutcome";
import { useCaisseCatalog, useCaisseConfig, useCaisseFloors, useCaisseOrder } from "../data";
import { useCaisseParams } from "../useCaisseParams";

/** The register that the sale screen stands at, its products, and what can be done there now. */
export function useTill() {
  const t = useTranslations("erp.caisse.sale");
  const { space, configId, tableId, newOrder, ...params } = useCaisseParams();
  const key = useCartInHand(space, configId, tableId);
  const ownOrder = useCartOrder(key);
  const orderId = params.orderId || (newOrder ? 0 : ownOrder);
  const { online } = useConnectivity();
  const configQuery = useCaisseConfig(space, configId);
  const catalogQuery = useCaisseCatalog(space, configId);
  const orderQuery = useCaisseOrder(space, orderId, true); // a colleague may have added to it a second ago
  const config = configQuery.data;
  const catalog = catalogQuery.data;
  const order = orderQuery.data;
  const hasTable = !!config?.restaurant && tableId !== null;
  const floors = useCaisseFloors(space, configId, hasTable).data;
  const cdfRate = useErpContext(space).data?.company.cdfRate;
  const pending = usePendingSale(key);

  const tableName =
    floors?.tables.find(({ id }) => id === tableId)?.name ?? order?.table?.name ?? (tableId === null ? null : "…");
  /** Cash sales at the counter go on without the network. */
  const isOfflineCounter = !online && !!config?.offline?.enabled && tableId === null && !order;
  const blocked = pending
    ? t(pending.state === "unknown" ? "saleUnknown" : "saleInFlight")
    : online || isOfflineCounter
      ? undefined
      : t("offline");
  return {
    space,
    configId,
    tableId,
    orderId,
    newOrder,
    cartKey: key,
    online,
    config,
    catalog,
    catalogQuery,
    order,
    orderQuery,
    hasTable,
    tableName,
    place: tableName === null ? t("counter") : t("table", { name: tableName }),
    currency: catalog?.currency ?? config?.currency ?? "USD",
    cdfRate,
    isOpen: config?.session?.state === "opened",
    isOfflineCounter,
    pending,
    blocked, // why nothing can be sold here now
  };
}
export type Till = ReturnType<typeof useTill>;
