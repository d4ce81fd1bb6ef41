import { type QueryKey, useQuery } from "@tanstack/react-query";
import ArrowDownToLine from "lucide-react-native/icons/arrow-down-to-line";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import ArrowUpFromLine from "lucide-react-native/icons/arrow-up-from-line";
import Factory from "lucide-react-native/icons/factory";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import Truck from "lucide-react-native/icons/truck";
import { useTranslations } from "use-intl";
import type { Named } from "@/contract/fields";
import {
  type CountLine,
  STOCK_COUNT_FILTERS,
  STOCK_OPERATION_FILTERS,
  STOCK_ORDERPOINT_FILTERS,
  STOCK_PRODUCT_FILTERS,
  STOCK_SCRAP_FILTERS,
  type StockOperation,
  type StockOperationItem,
  type StockOperationStanding,
  type StockOrderpoint,
  type StockOverview,
  type StockProduct,
  type StockProductItem,
  type StockScrapItem,
} from "@/contract/stock";
import { chatterKey, type ErpRecord, type ListSource, type StatusTable, useRecord, useStatus } from "@/erp/framework";
import { erpRead } from "@/offline/reads";
import type { Icon } from "@/ui/icon";

export const stockKey = (space: string, ...parts: (string | number)[]): QueryKey => ["erp", space, "stock", ...parts];

/** A product whose chatter hangs on its template. */
export function useProduct(id?: number): ErpRecord<StockProduct> {
  const record = useRecord<StockProduct>("product", id);
  const { space, data } = record;
  const chatter = data?.templateId ? [chatterKey(space, "product", data.templateId)] : [];
  return { ...record, refresh: [...record.refresh.filter((key) => key[2] !== "chatter"), ...chatter] };
}

export const useOperation = (id?: number) => useRecord<StockOperation>("operation", id);

export const useStockOverview = (space: string) =>
  useQuery(erpRead<StockOverview>(space, ["stock", "overview"], "stock/overview"));

const LOCATIONS_FRESH = 600_000; // milliseconds
export const useStockLocations = (space: string) =>
  useQuery(erpRead<Named[]>(space, ["stock", "locations"], "stock/locations", { fresh: LOCATIONS_FRESH }));

export const productList = (space: string): ListSource<StockProductItem, { canCreate: boolean }> => ({
  key: stockKey(space, "products"),
  path: `/erp/${space}/stock/products`,
  filters: STOCK_PRODUCT_FILTERS,
  filterIn: false,
  sort: () => "name",
});

export type CountRow = CountLine & { id: number };
export const countList = (space: string, location?: number): ListSource<CountRow> => ({
  key: stockKey(space, "inventory"),
  path: `/erp/${space}/stock/inventory`,
  params: { location },
  when: location !== undefined,
  idIn: "quantId",
  filters: STOCK_COUNT_FILTERS,
  filterIn: false,
  sort: () => "name",
});

export const reorderList = (space: string, product?: number): ListSource<StockOrderpoint, { canManage: boolean }> => ({
  key: stockKey(space, "orderpoints"),
  path: `/erp/${space}/stock/orderpoints`,
  params: { product },
  filters: STOCK_ORDERPOINT_FILTERS,
  filterIn: "filter",
});

export const operationList = (space: string, type?: number, code?: string): ListSource<StockOperationItem> => ({
  key: stockKey(space, "operations"),
  path: `/erp/${space}/stock/operations`,
  params: { type, code },
  filters: STOCK_OPERATION_FILTERS,
  filterIn: "filter",
  sort: (filter) => (filter === "done" || filter === "all" ? "scheduled_desc" : "scheduled_asc"),
});

export const scrapList = (space: string): ListSource<StockScrapItem> => ({
  key: stockKey(space, "scraps"),
  path: `/erp/${space}/stock/scraps`,
  filters: STOCK_SCRAP_FILTERS,
  filterIn: "filter",
});

/** What a customer gives back comes in as well. */
export const isFromVendor = ({ code, returnOf }: StockOperation): boolean => code === "incoming" && !returnOf;

export const OPERATION_ICONS: Partial<Record<string, Icon>> = {
  incoming: ArrowDownToLine,
  outgoing: ArrowUpFromLine,
  internal: ArrowLeftRight,
};

const STATUS = {
  late: "attention",
  assigned: "info",
  done: "success",
} satisfies StatusTable;

/** A late operation is late, whatever else it is. */
export function useOperationStatus() {
  const status = useStatus("erp.stock.state", STATUS);
  return ({ state, late }: StockOperationStanding) => status(late ? "late" : state);
}

/** The documents of other apps that stock is linked with. */
export function useStockLinkTargets() {
  const t = useTranslations("erp.stock.links");
  return {
    purchases: { to: "purchase", icon: ShoppingCart, label: (count: number) => t("purchases", { count }) },
    sales: { to: "order", icon: ShoppingBag, label: (count: number) => t("sales", { count }) },
    productions: { to: "production", icon: Factory, label: (count: number) => t("productions", { count }) },
    transfers: { to: "operation", icon: Truck, label: (count: number) => t("transfers", { count }) },
  } as const;
}
