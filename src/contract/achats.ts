// What is bought, and from whom.
import { z } from "zod";
import { fromTexts, id, type Money, text } from "./fields";

export const purchaseProductQuerySchema = fromTexts(z.object({ q: text(100).default(""), vendor: id.optional() }));

export type PurchaseProduct = {
  id: number;
  name: string;
  code: string | null;
  barcode: string | null;
  price: Money; // as this vendor sells it
  uomId: number | null;
  uom: string | null;
  taxPercent: number;
};
