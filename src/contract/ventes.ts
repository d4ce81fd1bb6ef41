export type SalesCatalogItem = {
  id: number;
  name: string;
  code: string | null;
  barcode: string | null;
  price: number;
  uom: string | null;
  taxPercent: number;
};
export type SalesCatalog = { currency: string; items: SalesCatalogItem[] };
