import type { CaisseArticleForm } from "@/contract/caisse";
import { articleBody, articleSchema, firstValues } from "./articleValues";

const register = (limitedCategories: boolean) => ({ limitedCategories, trackStockDefault: false }) as CaisseArticleForm;

test.each([
  [false, { name: " " }, ["name", "price"]],
  [true, {}, ["name", "price", "categoryId"]],
  [true, { name: "Savon", askPrice: true, categoryId: 3 }, []],
])("an article tells at once all that it lacks (some categories only: %s): %j", (isLimited, typed, missing) => {
  const form = register(isLimited);
  const checked = articleSchema(form).safeParse(articleBody({ ...firstValues(form, {}), ...typed }));
  expect(checked.error?.issues.map(({ path }) => path[0]) ?? []).toEqual(missing);
});
