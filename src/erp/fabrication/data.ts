import { useQuery } from "@tanstack/react-query";
import {
  type BillOfMaterials,
  type BomSummary,
  isManufacturingOpen,
  MANUFACTURING_BOM_FILTERS,
  type ManufacturingComponentOption,
  type ManufacturingOrder,
  type ManufacturingOrderSummary,
  type ManufacturingStanding,
} from "@/contract/fabrication";
import type { ListPage } from "@/contract/fields";
import {
  type ListSource,
  type ProductSource,
  type StatusTable,
  useGroupTexts,
  useRecord,
  useStatus,
} from "@/erp/framework";
import { erpRead, fetchAnswer, queryString } from "@/offline/reads";

export const useProduction = () => useRecord<ManufacturingOrder>("production");
export const useBom = () => useRecord<BillOfMaterials>("bom");

/** Work to do begins with the oldest, history with the latest. */
export const productionList = (space: string): ListSource<ManufacturingOrderSummary> => ({
  key: ["erp", space, "fabrication", "orders"],
  path: `/erp/${space}/fabrication/orders`,
  filters: ["todo", "progress", "draft", "late", "done", "all"],
  sort: (filter) => (filter === "done" || filter === "all" ? "start_desc" : "start_asc"),
});
export const bomList = (space: string): ListSource<BomSummary> => ({
  key: ["erp", space, "fabrication", "boms"],
  path: `/erp/${space}/fabrication/boms`,
  filters: MANUFACTURING_BOM_FILTERS,
  sort: () => "name",
});

const BOM_FRESH = 300_000; // milliseconds
/** The bill that the space follows unless another is chosen. null: the product has none; undefined: not known yet. */
export function useDefaultBom(space: string, productId = 0): BomSummary | null | undefined {
  const { data } = useQuery(
    erpRead<ListPage<BomSummary>>(space, ["fabrication", "default-bom", productId], "fabrication/boms", {
      params: { product: productId, filter: "manufacture", limit: 1 },
      fresh: BOM_FRESH,
      when: productId > 0,
    }),
  );
  return data && (data.items[0] ?? null);
}

/** What a product can be made of: anything in stock but itself. */
export const componentProducts = (space: string, madeId?: number): ProductSource => ({
  of: madeId,
  async search(q) {
    const path = `/erp/${space}/fabrication/components${queryString({ q: q.trim() })}`;
    const found = await fetchAnswer<ManufacturingComponentOption[]>(path, {});
    return found
      .filter(({ id }) => id !== madeId)
      .map(({ id, name, code, barcode, uomId, uom }) => ({
        id,
        label: name,
        code: code ?? undefined,
        barcode: barcode ?? undefined,
        price: 0,
        uom: uomId ? { id: uomId, label: uom ?? "" } : null,
        uomLabel: uom ?? undefined,
        taxPercent: 0,
      }));
  },
});

const STATUS = {
  late: "attention",
  draft: "neutral",
  confirmed: "info",
  progress: "info",
  done: "success",
  cancel: "neutral",
} satisfies StatusTable;

/** All that was made already still counts as in progress until the order is closed. */
export const stepOf = (state: string) => (state === "to_close" ? "progress" : state);

export function useProductionStatus() {
  const status = useStatus("erp.fabrication.state", STATUS);
  return ({ state, late }: ManufacturingStanding) => status(late ? "late" : stepOf(state));
}

/** What an open order's components keep it waiting for. */
export function useLackingText() {
  const text = useGroupTexts("erp.fabrication.availability");
  return ({ state, availability }: Pick<ManufacturingOrderSummary, "state" | "availability">) =>
    isManufacturingOpen(state) && availability && availability !== "available" ? text(availability) : undefined;
}
