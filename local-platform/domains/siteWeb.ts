// The space's website: its pages, and those of its sales orders that customers made in the web shop.
import type { Money } from "../../src/contract/fields";
import {
  type ShopOrder,
  type ShopOrderSummary,
  type SiteOverview,
  type SitePage,
  siteWebOrdersQuerySchema,
  siteWebPagesQuerySchema,
} from "../../src/contract/siteWeb";
import { SPACE_DOMAIN } from "../../src/contract/spaceDomain";
import type { SaleOrder } from "../../src/contract/ventes";
import type { Domain } from "../domain";
import { by, latest, pageOf } from "../lists";
import { moneyIn, sum } from "../money";
import type { Space } from "../people";
import { denied, notFound } from "../refusals";
import { get, type SpaceCall } from "../routes";
import { type Row, table } from "../store";
import { contacts } from "./contacts";
import { order, orders } from "./ventes";

type Page = Row & Pick<SitePage, "name" | "path" | "homepage" | "published">;
const pages = table<Page>("site-page");
const shopSales = table<Row & { orderId: number }>("shop-sale");

const RECENT = 4;
const STATES = { draft: "cart", sent: "sent", sale: "confirmed", cancel: "cancelled" } as const;

const siteUrl = ({ subdomain }: Space) => `https://${subdomain}.${SPACE_DOMAIN}`;
const pageIn = (space: Space, { id, name, path, homepage, published }: Page): SitePage => ({
  id,
  name,
  path,
  url: siteUrl(space) + path,
  homepage,
  published,
});

const saleOf = (id: number, call: SpaceCall) => order.answer(orders(call.space).get(id), call) as SaleOrder;
const summary = ({
  id,
  reference,
  partner,
  date,
  total,
  state,
  locked,
  invoiceStatus,
}: SaleOrder): ShopOrderSummary => ({
  id,
  reference,
  customer: partner.name,
  date,
  total,
  state: state === "sale" && locked ? "done" : STATES[state],
  invoiceStatus,
});
const shopOrders = (call: SpaceCall) =>
  shopSales(call.space)
    .all()
    .map(({ orderId }) => summary(saleOf(orderId, call)))
    .sort(latest(({ date, id }) => `${date} ${String(id).padStart(9, "0")}`));

const isOrder = ({ state }: ShopOrderSummary) => state === "confirmed" || state === "done";
const isCart = ({ state }: ShopOrderSummary) => state === "cart";

function detail(id: number, call: SpaceCall): ShopOrder {
  const { space } = call;
  const sale = saleOf(id, call);
  const { city, phone, mobile, email } = contacts(space).get(sale.partner.id);
  const money = (amount: number): Money => moneyIn(space, amount);
  return {
    ...summary(sale),
    customerCity: city,
    customerReference: sale.customerRef ?? "",
    customerPhone: mobile || phone,
    customerEmail: email,
    website: space.companyName,
    lines: sale.lines.map(({ id: line, label, quantity, detail: unit, unitPrice, subtotal }) => ({
      id: line,
      label,
      quantity,
      unit: unit || null,
      unitPrice: money(unitPrice),
      subtotal,
    })),
    untaxed: sale.untaxed,
    tax: money(sum(sale.taxes, ({ amount }) => amount.amount)),
  };
}

/** Whoever sells sees the shop, whoever edits sees the pages: here these are the same people. */
const mustSee = ({ may }: SpaceCall) => may("write") || denied();
const NOTHING = { orders: 0, carts: 0, toInvoice: 0, recent: [] };

export const siteWebDomain: Domain = {
  slug: "site-web",
  app: "site-web",
  routes: [
    get("site-web/overview", null, (_, call): SiteOverview => {
      const { space, may } = call;
      const published = pages(space).where((page) => page.published);
      const online = shopOrders(call);
      const hasShop = space.apps.includes("boutique");
      return {
        sites: [{ id: 1, name: space.companyName, url: `${siteUrl(space)}/` }],
        shop:
          hasShop && may("write")
            ? {
                access: "ok",
                orders: online.filter(isOrder).length,
                carts: online.filter(isCart).length,
                toInvoice: online.filter((one) => isOrder(one) && one.invoiceStatus === "to_invoice").length,
                recent: online.slice(0, RECENT),
              }
            : { access: hasShop ? "forbidden" : "not_installed", ...NOTHING },
        pages: may("write")
          ? {
              access: "ok",
              published: published.length,
              recent: published.slice(0, RECENT).map((page) => pageIn(space, page)),
            }
          : { access: "forbidden", published: 0, recent: [] },
      };
    }),
    get("site-web/pages", siteWebPagesQuerySchema, (query, call) => {
      mustSee(call);
      const { space } = call;
      const rules = {
        search: ({ name, path }: Page) => [name, path],
        filters: { published: (page: Page) => page.published },
        sorts: { name: by(({ name }: Page) => name) },
      };
      return pageOf(pages(space).all(), query, rules, (page) => pageIn(space, page));
    }),
    get("site-web/orders", siteWebOrdersQuerySchema, (query, call) => {
      mustSee(call);
      const rules = {
        search: ({ reference, customer }: ShopOrderSummary) => [reference, customer],
        filters: { orders: isOrder, carts: isCart },
      };
      return pageOf(shopOrders(call), query, rules, (row) => row);
    }),
    get("site-web/orders/:id", null, (_, call) => {
      mustSee(call);
      const id = Number(call.params.id);
      return shopSales(call.space).where(({ orderId }) => orderId === id).length ? detail(id, call) : notFound();
    }),
  ],
  sample(space) {
    const given: [name: string, path: string, isDraft?: true][] = [
      ["Accueil", "/"],
      ["La pharmacie", "/a-propos"],
      ["Boutique", "/shop"],
      ["Contact et horaires", "/contact"],
      ["Conseils de saison", "/conseils"],
      ["Livraison à domicile", "/livraison"],
      ["Garde de nuit", "/garde", true],
      ["Recrutement", "/emplois", true],
    ];
    for (const [name, path, isDraft] of given)
      pages(space).add({ name, path, homepage: path === "/", published: !isDraft });
    for (const { id } of orders(space).where((sale) => sale.id % 2 === 0)) shopSales(space).add({ orderId: id });
  },
};
