import { useTranslations } from "use-intl";
import { ERP_LIST_MAX_LIMIT, type ListPage } from "@/contract/fields";
import type { StockOrderpoint, StockReplenishAnswer } from "@/contract/stock";
import { useVerbs } from "@/erp/framework";
import { fetchAnswer, queryString } from "@/offline/reads";
import { stockKey } from "./data";

export type RuleQuantities = Pick<StockOrderpoint, "min" | "max" | "toOrder">;

/** Orders what rules ask for. One place for the sheet and the list: the same order is sent once. */
export function useReplenish(space: string) {
  const t = useTranslations("erp.stock.reappro");
  const verbs = useVerbs({
    path: `/erp/${space}/stock/orderpoints`,
    key: stockKey(space, "orderpoints"), // read again even if no answer came
    refresh: [stockKey(space), ["erp", space, "achats"], ["erp", space, "fabrication"]],
  });
  return {
    isOrdering: !!verbs.running,
    /** No answer came to an order of the rule: pressed again, it tells what became of it. */
    mayBeOrdered: (id: number) =>
      !!(verbs.unanswered("replenish")?.body as { ids: number[] } | undefined)?.ids.includes(id),
    order: (ids: number[], check?: () => Promise<void>) =>
      verbs.run<StockReplenishAnswer>({
        key: "replenish",
        body: { ids },
        check,
        makes: true,
        record: false,
        done: t("ordered", { count: ids.length }),
      }),
  };
}

/**
 * The rule as the space has it, found in its list: it can't be read alone. One that isn't there has nothing to order any
 * more, perhaps by an order whose answer was lost: the space tells.
 */
export async function readRule(space: string, rule: StockOrderpoint): Promise<StockOrderpoint | undefined> {
  const query = queryString({ filter: "to_order", q: rule.code ?? rule.product, limit: ERP_LIST_MAX_LIMIT });
  const path = `/erp/${space}/stock/orderpoints${query}`;
  const { items } = await fetchAnswer<ListPage<StockOrderpoint>>(path, {});
  return items.find(({ id }) => id === rule.id);
}

export const ruleKey = (space: string, id: number) => stockKey(space, "orderpoint", id);

/** Changes a rule's quantities, also without the network. Its failures are the caller's to tell. */
export function useRuleUpdate(space: string, { id, product, location, writeDate }: StockOrderpoint) {
  const t = useTranslations("erp.stock.reappro");
  const verbs = useVerbs({
    path: `/erp/${space}/stock/orderpoints/${id}`,
    key: ruleKey(space, id),
    refresh: [stockKey(space, "orderpoints"), stockKey(space, "product")],
  });
  return {
    isSaving: !!verbs.running,
    save: (quantities: RuleQuantities, show: (saved: StockOrderpoint) => void) =>
      verbs.run<StockOrderpoint>({
        key: "edit",
        method: "PATCH",
        path: "",
        body: { ...quantities, writeDate },
        queue: t("queuedEdit", { product, location }),
        record: false,
        done: t("saved"),
        queued: t("queued"),
        after: (saved) => saved && show(saved),
        throws: true,
      }),
  };
}
