// The space's public website and its web shop, to look at.
import { erpListQuery, type Money } from "./fields";

export const SITE_WEB_ORDER_STATES = ["cart", "sent", "confirmed", "done", "cancelled"] as const; // cart: the customer hasn't confirmed it
export const SITE_PAGE_FILTERS = ["published", "all"] as const;
export const SHOP_ORDER_FILTERS = ["orders", "carts", "all"] as const;
export const siteWebPagesQuerySchema = erpListQuery(SITE_PAGE_FILTERS, ["name"]);
export const siteWebOrdersQuerySchema = erpListQuery(SHOP_ORDER_FILTERS, ["date_desc"]);

// Answers

export type SitePage = {
  id: number;
  name: string;
  path: string; // on the site
  url: string; // the whole address
  homepage: boolean;
  published: boolean;
};
export type ShopOrderState = { state: (typeof SITE_WEB_ORDER_STATES)[number]; invoiceStatus: string }; // "to_invoice"…
export type ShopOrderSummary = ShopOrderState & {
  id: number;
  reference: string;
  customer: string; // "": not known yet
  date: string; // a day or an instant
  total: Money;
};
export type SiteOverview = {
  sites: { id: number; name: string; url: string }[];
  shop: {
    access: "ok" | "forbidden" | "not_installed";
    orders: number;
    carts: number;
    toInvoice: number;
    recent: ShopOrderSummary[];
  };
  pages: { access: "ok" | "forbidden"; published: number; recent: SitePage[] };
};
export type ShopOrderLine = {
  id: number;
  label: string;
  quantity: number;
  unit: string | null;
  unitPrice: Money;
  subtotal: Money;
};
export type ShopOrder = ShopOrderSummary & {
  customerCity: string;
  customerReference: string;
  customerPhone: string;
  customerEmail: string;
  website: string;
  lines: ShopOrderLine[];
  untaxed: Money;
  tax: Money;
};
