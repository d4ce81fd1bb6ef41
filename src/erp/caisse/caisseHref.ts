import type { Href } from "expo-router";
import type { OfflineReviewKind } from "@/contract/offlineReview";
import { paramText } from "@/erp/framework/open";

type Param = string | number | null | undefined;
type ArticleOptions = { code?: string; name?: string; table?: number | null; sell?: boolean };

/** What isn't given is left out of the address. */
function to(place: string, params: Record<string, Param>): Href {
  const given = Object.entries(params).flatMap(([name, value]) =>
    value === null || value === undefined || value === "" ? [] : [[name, paramText(String(value))]],
  );
  return { pathname: `/erp/[space]/caisse${place}`, params: Object.fromEntries(given) } as unknown as Href;
}

/** Every screen of the till. */
export const caisseHref = {
  registers: (space: string) => to("", { space }),
  hub: (space: string, config: number) => to("/[config]", { space, config }),
  open: (space: string, config: number) => to("/[config]/ouverture", { space, config }),
  close: (space: string, config: number) => to("/[config]/fermeture", { space, config }),
  floor: (space: string, config: number) => to("/[config]/salle", { space, config }),
  /** `order`: one to go on with, or "new" for another one at the same table. */
  sale: (space: string, config: number, table?: number | null, order?: number | "new" | null) =>
    to("/[config]/vente", { space, config, table, order }),
  payment: (space: string, config: number, table?: number | null) => to("/[config]/paiement", { space, config, table }),
  /** `cart`: whom it is for. */
  customers: (space: string, config: number, table: number | null, cart: string) =>
    to("/[config]/clients", { space, config, table, panier: cart }),
  orders: (space: string, config: number) => to("/[config]/commandes", { space, config }),
  /** `fresh`: the sale was just made. */
  order: (space: string, config: number, order: number, fresh = false) =>
    to("/[config]/commande/[order]", { space, config, order, nouveau: fresh ? 1 : null }),
  offlineTicket: (space: string, config: number, key: string) => to("/[config]/ticket-hl", { space, config, cle: key }),
  article: (space: string, config: number, { code, name, table, sell }: ArticleOptions = {}) =>
    to("/[config]/article", { space, config, code, nom: name, table, vendre: sell ? 1 : null }),
  review: (space: string, kind?: OfflineReviewKind) =>
    to("/revue", { space, type: kind === "invoice_payment" ? "paiements" : null }),
  allOrders: (space: string) => to("/commandes", { space }),
  day: (space: string, config?: number, date?: string) => to("/jour", { space, config: config || null, date }),
  sessions: (space: string) => to("/sessions", { space }),
  session: (space: string, session: number) => to("/sessions/[session]", { space, session }),
};
