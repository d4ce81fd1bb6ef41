import { z } from "zod";
import { fromTexts } from "./fields";
import { PRELOAD_PAGE_MAX } from "./preload";

/** The cursor is what the page before gave back: `nextAfterKey` and `nextAfterId`. */
export const preloadQuerySchema = fromTexts(
  z.object({
    afterKey: z.string().trim().min(1).max(32).optional(),
    afterId: z.number().int().min(0).default(0),
    limit: z.number().int().min(1).max(PRELOAD_PAGE_MAX).default(PRELOAD_PAGE_MAX),
  }),
);
