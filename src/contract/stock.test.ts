import {
  stockCountListQuerySchema,
  stockOperationListQuerySchema,
  stockOrderpointSchema,
  stockProductSchema,
  stockReplenishSchema,
  stockReturnSchema,
  stockValidateSchema,
} from "./stock";

type Outcome = { data?: object; refused?: Record<string, string> };
const product = (more: object) => ({ name: "Riz", ...more });
const rule = (min: number, max: number) => ({ productId: 1, min, max });
const moved = (...quantities: number[]) => ({
  lines: quantities.map((quantity, index) => ({ moveId: index + 1, quantity })),
});

test.each<[string, { safeParse(body: unknown): { data?: unknown; error?: { issues: unknown[] } } }, object, Outcome]>([
  ["an empty filter", stockCountListQuerySchema, { filter: "", location: "" }, { data: { filter: "all" } }],
  ["no location", stockCountListQuerySchema, { location: "0" }, { refused: { location: "" } }],
  ["a code of no operation", stockOperationListQuerySchema, { code: "" }, { data: { filter: "todo" } }],
  ["a typed price", stockProductSchema, product({ salePrice: "1\u00a0234,5" }), { data: { salePrice: 1234.5 } }],
  ["no price", stockProductSchema, product({ salePrice: "  " }), { data: { name: "Riz" } }],
  ["a negative price", stockProductSchema, product({ cost: "-1" }), { refused: { cost: "validation_failed" } }],
  ["a price in letters", stockProductSchema, product({ cost: "dix" }), { refused: { cost: "" } }],
  [
    "fields of a form with a photo",
    stockProductSchema,
    product({ categoryId: "0", uomId: "3", stockable: "false", saleOk: "", posCategoryIds: "[3,4]" }),
    { data: { uomId: 3, stockable: false, posCategoryIds: [3, 4] } },
  ],
  ["no unit", stockProductSchema, product({ uomId: 0, posCategoryIds: "" }), { data: { posCategoryIds: [] } }],
  ["a list that is none", stockProductSchema, product({ posCategoryIds: "3,4" }), { refused: { posCategoryIds: "" } }],
  ["a name of spaces", stockProductSchema, { name: "  " }, { refused: { name: "name_required" } }],
  ["a maximum below the minimum", stockOrderpointSchema, rule(5, 4), { refused: { max: "validation_failed" } }],
  ["the same rule twice", stockReplenishSchema, { ids: [1, 1] }, { refused: { ids: "validation_failed" } }],
  ["nothing done of a line", stockValidateSchema, moved(0, 2), { data: { backorder: "ask" } }],
  ["nothing returned of a line", stockReturnSchema, moved(0), { refused: { "lines.0.quantity": "validation_failed" } }],
])("%s", (_, schema, body, { data, refused }) => {
  const result = schema.safeParse(body);
  if (data) return expect(result.data).toMatchObject(data);
  const issues = (result.error?.issues ?? []) as { path: (string | number)[]; message: string }[];
  expect(issues.map(({ path }) => path.join("."))).toEqual(Object.keys(refused!));
  for (const [index, code] of Object.values(refused!).entries()) if (code) expect(issues[index]?.message).toBe(code);
});
