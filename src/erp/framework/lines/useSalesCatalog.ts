import { useQuery } from "@tanstack/react-query";
import { catalogKey } from "@/contract/cacheKeys";
import type { SalesCatalog, SalesCatalogItem } from "@/contract/ventes";
import { read } from "@/offline/reads";
import type { LineProduct } from "./lineValues";
import type { ProductSource } from "./products";
import { priceIn } from "./purchaseProducts";

const FRESH = 600_000; // milliseconds

type CatalogOptions = {
  when?: boolean; // true
  currency?: string; // of the document, which may have another one than the catalogue
  cdfRate?: number | null;
};

/** The catalogue that quotations and customers' invoices are priced from: on the phone once it was read. */
export function useSalesCatalog(space: string, { when = true, currency, cdfRate }: CatalogOptions = {}) {
  const query = useQuery({
    ...read<SalesCatalog>(catalogKey(space), `/erp/${encodeURIComponent(space)}/ventes/catalog`, {
      fresh: FRESH,
      when,
    }),
    select: (catalog) => withProducts(catalog, currency, cdfRate),
  });
  const { data, error, refetch } = query;
  const source: ProductSource = {
    items: data?.products,
    failed: !data && error ? { error, retry: refetch } : undefined,
  };
  return {
    source,
    currency: data?.currency,
    isLoading: query.isLoading && query.fetchStatus === "fetching",
    isUnseen: !data && query.fetchStatus === "paused", // never read, and no network now
  };
}

function withProducts(catalog: SalesCatalog, currency = catalog.currency, cdfRate?: number | null) {
  const lineProduct = ({ id, name, code, barcode, price, uom, taxPercent }: SalesCatalogItem): LineProduct => ({
    id,
    label: name,
    code: code ?? undefined,
    barcode: barcode ?? undefined,
    price: priceIn(currency, { amount: price, currency: catalog.currency }, cdfRate),
    uom: null,
    uomLabel: uom ?? undefined,
    taxPercent,
  });
  return { ...catalog, products: catalog.items.map(lineProduct) };
}
