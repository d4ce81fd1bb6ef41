import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import type { InvoiceSummary, PaymentJournal } from "@/contract/facturation";
import type { ErpContext, ListPage } from "@/contract/fields";
import type { PreloadedCustomer } from "@/contract/preload";
import type { SalesCatalog, SalesCatalogItem } from "@/contract/ventes";
import { type PageRecords, readPages } from "./pages";
import { preloadKeys } from "./preloadKeys";
import { readRegisters } from "./registers";
import { ask, optional } from "./requests";

export type FoundSpace = Awaited<ReturnType<typeof readSpace>>;

/** Undefined without the app that a part belongs to, and where the space refuses it. */
const when = async <Part>(hasApp: boolean, read: () => Promise<Part>) => (hasApp ? optional(read()) : undefined);

/** Asks the space for all that work without a network needs. One request after another: screens ask too. */
export async function readSpace(client: QueryClient, space: string, former: PageRecords, now: () => number) {
  const keys = preloadKeys(space);
  const path = `/erp/${encodeURIComponent(space)}`;
  const context = await ask<ErpContext>(`${path}/context`);
  const has = (app: string) => context.apps.includes(app);

  const till = await when(has("point-de-vente"), () => readRegisters(client, space, now));
  const products = await when(has("ventes") || has("facturation"), () => {
    const held = client.getQueryData<SalesCatalog>(keys.products)?.items;
    return readPages<SalesCatalogItem>(space, "products", held, former);
  });
  const customers = await when(has("point-de-vente"), () => {
    const held = client.getQueryData<PreloadedCustomer[]>(keys.customers);
    return readPages<PreloadedCustomer>(space, "customers", held, former);
  });
  const invoices = await when(has("facturation"), () => {
    const held = client.getQueryData<InfiniteData<ListPage<InvoiceSummary>>>(keys.invoices);
    const items = held?.pages.flatMap((page) => page.items);
    return readPages<InvoiceSummary>(space, "invoices", items, former);
  });
  const journals = await when(has("facturation"), () => ask<PaymentJournal[]>(`${path}/facturation/payment-journals`));
  return { context, till, products, customers, invoices, journals };
}
