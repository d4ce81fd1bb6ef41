// What a phone fetches ahead, so that it can work without a network.

export const PRELOAD_PAGE_MAX = 500;
export const PRELOAD_KINDS = ["customers", "products", "invoices"] as const;
export type PreloadKind = (typeof PRELOAD_KINDS)[number];

export type PreloadPage<Item extends { id: number }> = {
  items: Item[];
  nextAfterId: number | null;
  nextAfterKey?: string | null;
};
export type PreloadedCustomer = { id: number; name: string; city: string | null };
