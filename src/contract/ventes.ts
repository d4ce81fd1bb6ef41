export type SalesCatalogItem = {
  id: number;
  name: string;
  code: string | null;
  barcode: string | null;
  price: number;
  uom: string | null;
  taxPercent: number;
};
/** `truncated`: the phone fetched it ahead, and not all of it. */
export type SalesCatalog = { currency: string; items: SalesCatalogItem[]; truncated?: boolean };

/** Where it lies in the phone's cache. */
export const catalogKey = (space: string) => ["erp", space, "ventes", "catalog"] as const;
