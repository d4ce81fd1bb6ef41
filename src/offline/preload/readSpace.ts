import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import { isErpContext } from "@/contract/answers";
import type { InvoiceSummary, PaymentJournal } from "@/contract/facturation";
import type { ErpContext, ListPage } from "@/contract/fields";
import type { PreloadedCustomer } from "@/contract/preload";
import type { SalesCatalog, SalesCatalogItem } from "@/contract/ventes";
import { ApiError, notFromPlatform } from "@/core/apiError";
import { outboxKey } from "@/offline/outbox/phoneOutbox";
import { type Paged, type PageRecords, readPages } from "./pages";
import { preloadKeys } from "./preloadKeys";
import { readRegisters } from "./registers";
import { ask, isRefusal } from "./requests";
import type { Put } from "./storeSpace";

/** What has no answer is undefined: the space lacks the app, or refuses the part, or it failed. */
export type FoundSpace = {
  context: ErpContext;
  till?: Awaited<ReturnType<typeof readRegisters>>;
  products?: Paged<SalesCatalogItem>;
  customers?: Paged<PreloadedCustomer>;
  invoices?: Paged<InvoiceSummary>;
  journals?: PaymentJournal[];
  failure?: unknown; // the first one: something is missing that the next run may bring
};
/** One part of it. Undefined: it has no answer. */
export type Attempt = <Part>(read: () => Promise<Part>) => Promise<Part | undefined>;

const isTrouble = (failure: unknown) => failure instanceof ApiError && failure.status >= 500;

/** Asks the space for all that work without a network needs. One request after another: screens ask too. */
export async function readSpace(
  client: QueryClient,
  space: string,
  former: PageRecords,
  now: () => number,
  put: Put,
): Promise<FoundSpace> {
  const keys = preloadKeys(space);
  const path = `/erp/${encodeURIComponent(space)}`;
  const owner = outboxKey();
  const context = await ask(`${path}/context`);
  if (!isErpContext(context)) throw notFromPlatform();
  const found: FoundSpace = { context };
  const has = (...apps: string[]) => apps.some((app) => context.apps.includes(app));

  /**
   * Where the space is in trouble with one part, the others may still come. Without a line, nothing more is asked. Nor is it
   * once somebody else is signed in, and what comes then isn't for them.
   */
  let isLineDown = false;
  const attempt: Attempt = async (read) => {
    if (isLineDown || outboxKey() !== owner) return undefined;
    try {
      const part = await read();
      return outboxKey() === owner ? part : undefined;
    } catch (failure) {
      if (isRefusal(failure)) return undefined;
      found.failure ??= failure;
      isLineDown = !isTrouble(failure);
    }
  };

  if (has("point-de-vente")) found.till = await readRegisters(client, space, now, attempt, put);
  if (has("ventes", "facturation"))
    found.products = await attempt(() => {
      const held = client.getQueryData<SalesCatalog>(keys.products)?.items;
      return readPages<SalesCatalogItem>(space, "products", held, former);
    });
  if (has("point-de-vente"))
    found.customers = await attempt(() => {
      const held = client.getQueryData<PreloadedCustomer[]>(keys.customers);
      return readPages<PreloadedCustomer>(space, "customers", held, former);
    });
  if (has("facturation"))
    found.invoices = await attempt(() => {
      const held = client.getQueryData<InfiniteData<ListPage<InvoiceSummary>>>(keys.invoices);
      const items = held?.pages.flatMap((page) => page.items);
      return readPages<InvoiceSummary>(space, "invoices", items, former);
    });
  if (has("facturation"))
    found.journals = await attempt(() => ask<PaymentJournal[]>(`${path}/facturation/payment-journals`));
  return found;
}
