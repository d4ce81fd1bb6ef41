import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import type { InvoiceSummary, PaymentJournal } from "@/contract/facturation";
import type { ErpContext, ListPage } from "@/contract/fields";
import type { PreloadedCustomer } from "@/contract/preload";
import type { SalesCatalog, SalesCatalogItem } from "@/contract/ventes";
import { outboxKey } from "@/offline/outbox/phoneOutbox";
import { type Paged, type PageRecords, readPages } from "./pages";
import { preloadKeys } from "./preloadKeys";
import { readRegisters } from "./registers";
import { ask, optional } from "./requests";

/** What has no answer is undefined: the space lacks the app, or refuses the part, or the run was cut off before. */
export type FoundSpace = {
  context: ErpContext;
  till?: Awaited<ReturnType<typeof readRegisters>>;
  products?: Paged<SalesCatalogItem>;
  customers?: Paged<PreloadedCustomer>;
  invoices?: Paged<InvoiceSummary>;
  journals?: PaymentJournal[];
  cutOff?: unknown; // the failure that ended the run
};

/** Undefined without the app that a part belongs to, and where the space refuses it. */
const when = async <Part>(hasApp: boolean, read: () => Promise<Part>) => (hasApp ? optional(read()) : undefined);

/** Asks the space for all that work without a network needs. One request after another: screens ask too. */
export async function readSpace(
  client: QueryClient,
  space: string,
  former: PageRecords,
  now: () => number,
): Promise<FoundSpace> {
  const keys = preloadKeys(space);
  const path = `/erp/${encodeURIComponent(space)}`;
  const owner = outboxKey();
  const context = await ask<ErpContext>(`${path}/context`);
  const found: FoundSpace = { context };
  // Once somebody else is signed in, nothing more is asked in their name.
  const has = (...apps: string[]) => outboxKey() === owner && apps.some((app) => context.apps.includes(app));

  async function readParts(): Promise<void> {
    found.till = await when(has("point-de-vente"), () => readRegisters(client, space, now));
    found.products = await when(has("ventes", "facturation"), () => {
      const held = client.getQueryData<SalesCatalog>(keys.products)?.items;
      return readPages<SalesCatalogItem>(space, "products", held, former);
    });
    found.customers = await when(has("point-de-vente"), () => {
      const held = client.getQueryData<PreloadedCustomer[]>(keys.customers);
      return readPages<PreloadedCustomer>(space, "customers", held, former);
    });
    found.invoices = await when(has("facturation"), () => {
      const held = client.getQueryData<InfiniteData<ListPage<InvoiceSummary>>>(keys.invoices);
      const items = held?.pages.flatMap((page) => page.items);
      return readPages<InvoiceSummary>(space, "invoices", items, former);
    });
    found.journals = await when(has("facturation"), () =>
      ask<PaymentJournal[]>(`${path}/facturation/payment-journals`),
    );
  }
  await readParts().catch((failure: unknown) => {
    found.cutOff = failure;
  });
  return found;
}
