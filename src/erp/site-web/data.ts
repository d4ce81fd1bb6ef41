import { useQuery } from "@tanstack/react-query";
import {
  SHOP_ORDER_FILTERS,
  type ShopOrderState,
  type ShopOrderSummary,
  SITE_PAGE_FILTERS,
  type SiteOverview,
  type SitePage,
} from "@/contract/siteWeb";
import { type ListSource, ONE_READ, type StatusTable, useStatus } from "@/erp/framework";
import { erpRead } from "@/offline/reads";

export const useSiteOverview = (space: string) =>
  useQuery(erpRead<SiteOverview>(space, ["site-web", "overview"], "site-web/overview"));

export const pageList = (space: string): ListSource<SitePage> => ({
  ...ONE_READ,
  key: ["erp", space, "site-web", "pages"],
  path: `/erp/${space}/site-web/pages`,
  filters: SITE_PAGE_FILTERS,
  filterIn: false,
});

export const shopOrderList = (space: string): ListSource<ShopOrderSummary> => ({
  ...ONE_READ,
  key: ["erp", space, "site-web", "orders"],
  path: `/erp/${space}/site-web/orders`,
  filters: SHOP_ORDER_FILTERS,
});

const ORDER_TONES = {
  cart: "neutral",
  sent: "info",
  confirmed: "info",
  done: "success",
  cancelled: "neutral",
  toInvoice: "info",
} satisfies StatusTable;

/** A confirmed order that waits for its invoice says so. */
export function shopOrderKey({ state, invoiceStatus }: ShopOrderState): keyof typeof ORDER_TONES {
  return state === "confirmed" && invoiceStatus === "to_invoice" ? "toInvoice" : state;
}

export function useShopOrderStatus() {
  const status = useStatus("erp.site-web.states", ORDER_TONES);
  return (order: ShopOrderState) => status(shopOrderKey(order));
}

/** An address as people write it. */
export const bareUrl = (address: string): string => address.replace(/^https?:\/\//i, "").replace(/\/$/, "");
