// Bills of materials: made on the web, read by the app.
import {
  type BillOfMaterials,
  type BomSummary,
  type ManufacturingComponentOption,
  manufacturingBomListQuerySchema,
  manufacturingComponentQuerySchema,
} from "../../src/contract/fabrication";
import type { Domain } from "../domain";
import { by, matching } from "../lists";
import type { Space } from "../people";
import { records } from "../records";
import { get } from "../routes";
import { type Bom, boms } from "./fabricationTables";
import { products, units } from "./products";
import { decimalsOf } from "./warehouse";

const COMPONENTS_MAX = 50; // in one answer

/** The bill that an order without one of its own follows. */
export const usualBom = (space: Space, productId: number) =>
  boms(space).where((bom) => bom.productId === productId && bom.type === "normal")[0];

function summary(space: Space, bom: Bom): BomSummary {
  const { id, productId, reference, quantity, uomId, type, lines } = bom;
  const { name, code } = products(space).get(productId);
  return {
    id,
    product: name,
    productCode: code || null,
    reference: reference || null,
    quantity,
    uom: units(space).get(uomId).name,
    decimals: decimalsOf(space, uomId),
    type,
    components: lines.length,
  };
}

export const bom = records({
  path: "fabrication/boms",
  table: boms,
  query: manufacturingBomListQuerySchema,
  label: ({ reference, id }) => reference || `Nomenclature ${id}`,
  list: {
    rows: ({ product }, { space }) =>
      boms(space)
        .where(({ productId }) => !product || productId === product)
        .map((row) => summary(space, row)),
    search: ({ product, productCode, reference }) => [product, productCode, reference],
    filters: { manufacture: ({ type }) => type === "normal", kit: ({ type }) => type === "phantom" },
    sorts: { name: by(({ product }) => product) },
    item: (row: BomSummary) => row,
  },
  detail(row, { space }): Omit<BillOfMaterials, "id"> {
    const { components: _, ...own } = summary(space, row);
    return {
      ...own,
      productId: row.productId,
      company: space.companyName,
      operations: row.operations,
      lines: row.lines.map(({ id, productId, uomId, quantity }) => {
        const { name, code } = products(space).get(productId);
        const uom = units(space).get(uomId).name;
        return { id, product: name, code: code || null, quantity, uom, decimals: decimalsOf(space, uomId) };
      }),
    };
  },
});

export const fabricationBomsDomain: Domain = {
  app: "fabrication",
  slug: "fabrication-boms",
  records: [bom],
  routes: [
    get(
      "fabrication/components",
      manufacturingComponentQuerySchema,
      ({ q }, { space }): ManufacturingComponentOption[] => {
        const stocked = products(space).where(({ stockable }) => stockable);
        const found = matching(stocked, { q }, { search: ({ name, code, barcode }) => [name, code, barcode] });
        return found.slice(0, COMPONENTS_MAX).map(({ id, name, code, barcode, uomId }) => ({
          id,
          name,
          code: code || null,
          barcode: barcode || null,
          uomId,
          uom: units(space).get(uomId).name,
        }));
      },
    ),
  ],
  lookups: {
    bom: {
      rows: (space) => boms(space).all(),
      option: ({ productId, reference, quantity, uomId }: Bom, space) => ({
        label: reference || products(space).get(productId).name,
        detail: reference ? products(space).get(productId).name : null,
        extra: { qty: quantity, uom: units(space).get(uomId).name },
      }),
      isBelow: ({ productId }: Bom, parentId) => productId === parentId,
    },
  },
  sample(space, { times, int, pick, chance }) {
    const stocked = products(space).where(({ stockable }) => stockable);
    const made = stocked.filter(({ name }) => /^(Sirop|Savon)/.test(name));
    const parts = stocked.filter(({ name }) => !/^(Sirop|Savon)/.test(name));
    times(36, (index) => {
      const { id: productId, uomId } = made[index * 3]!;
      const first = int(0, parts.length - 10);
      const lines = parts.slice(first, first + (index === 5 ? 0 : int(1, 6)));
      boms(space).add({
        productId,
        reference: chance(0.7) ? `NOM-${String(index + 1).padStart(3, "0")}` : "",
        type: index < 6 ? "normal" : pick(["normal", "normal", "normal", "phantom", "subcontract"] as const),
        quantity: pick([1, 6, 10, 12]),
        uomId,
        lines: lines.map((part, at) => ({ id: at + 1, productId: part.id, uomId: part.uomId, quantity: int(1, 12) })),
        operations: index % 9 === 4 ? int(1, 3) : 0,
      });
    });
  },
};
