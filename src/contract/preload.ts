// What a phone fetches ahead, so that it can work without a network.
import { z } from "zod";
import { fromTexts } from "./fields";

export const PRELOAD_PAGE_MAX = 500;
export const PRELOAD_KINDS = ["customers", "products", "invoices"] as const;
export type PreloadKind = (typeof PRELOAD_KINDS)[number];

/** The cursor is what the page before gave back: `nextAfterKey` and `nextAfterId`. */
export const preloadQuerySchema = fromTexts(
  z.object({
    afterKey: z.string().trim().min(1).max(32).optional(),
    afterId: z.number().int().min(0).default(0),
    limit: z.number().int().min(1).max(PRELOAD_PAGE_MAX).default(PRELOAD_PAGE_MAX),
  }),
);

export type PreloadPage<Item extends { id: number }> = {
  items: Item[];
  nextAfterId: number | null;
  nextAfterKey?: string | null;
};
export type PreloadedCustomer = { id: number; name: string; city: string | null };
