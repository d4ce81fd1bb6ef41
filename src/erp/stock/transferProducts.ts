/*
 * Gives a transfer's line editor its product search: the trimmed text is sent to the space's
 * product list, and each answer is reshaped into an option.
 */
import type { StockProductItem } from "@/contract/stock";
import type { ProductSource } from "@/erp/framework";
import { fetchAnswer, queryString } from "@/offline/reads";

const MOST = 40;

/** What a transfer can move: searched in the space, without prices. */
export const transferProducts = (space: string): ProductSource => ({
  async search(q) {
    const path = `/erp/${space}/stock/products${queryString({ q: q.trim(), limit: MOST })}`;
    const { items } = await fetchAnswer<{ items: StockProductItem[] }>(path, {});
    // Without a unit id there is no unit to preselect, yet its name still goes along.
    return items.map(({ id, name, code, barcode, uomId, uom }) => ({
      id,
      label: name,
      code: code ?? undefined,
      barcode: barcode ?? undefined,
      price: 0,
      uom: uomId ? { id: uomId, label: uom } : null,
      uomLabel: uom || undefined,
      taxPercent: 0,
    }));
  },
});
