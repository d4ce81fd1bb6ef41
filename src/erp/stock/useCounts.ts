import type { QueryKey } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import { type CountLine, STOCK_APPLY_MAX, type StockApplyAnswer } from "@/contract/stock";
import { round } from "@/core/round";
import { patch, useQuantity, useVerbs, useWaiting } from "@/erp/framework";
import { freshFor, queryClient } from "@/offline/queryClient";
import { erpRead } from "@/offline/reads";
import { stockKey } from "./data";

/** What the count sheet is about. */
export type CountTarget = {
  quantId: number | null; // null: nothing was ever there
  productId: number;
  product: string;
  code: string | null;
  uom: string;
  decimals: number;
  locationId: number;
  location: string;
  onHand: number | null; // null: this phone doesn't know
  counted: number | null;
};
type Place = Pick<CountTarget, "productId" | "locationId">;
const isSamePlace = (one: Place, other: Place) =>
  one.productId === other.productId && one.locationId === other.locationId;

type Counted = Pick<CountLine, "counted" | "outdated">;
type Lists = { pages?: { items: CountLine[] }[] };

/** Counted less known, with no more digits than the unit has. */
export const differenceOf = (counted: number, onHand: number, decimals: number): number =>
  round(counted - onHand, decimals);

/** The lists with a line as it was counted just now. */
export function withCount(lists: Lists, place: Place, count: Counted): Lists {
  const changed = (line: CountLine) => {
    const { counted } = count;
    const difference = counted === null ? null : differenceOf(counted, line.onHand, line.decimals);
    return { ...line, ...count, difference };
  };
  return lists.pages
    ? {
        ...lists,
        pages: lists.pages.map((page) => ({
          ...page,
          items: page.items.map((line) => (isSamePlace(line, place) ? changed(line) : line)),
        })),
      }
    : lists;
}

/** Counts one line, with or without the network. Each line has turns of its own: a slow one holds up no other. */
export function useCount(space: string, target?: CountTarget) {
  const t = useTranslations("erp.stock.inventory");
  const quantityText = useQuantity();
  const { productId = 0, locationId = 0, product = "", quantId, uom = "", decimals } = target ?? {};
  const place = {
    path: `/erp/${space}/stock/inventory/counts`,
    key: stockKey(space, "count", `${productId}:${locationId}`),
    refresh: ["inventory", "overview", "product"].map((part) => stockKey(space, part)),
  };
  const verbs = useVerbs(place);
  const shown = (counted: number | null) => [
    patch<Lists>(stockKey(space, "inventory"), (lists) =>
      withCount(lists, { productId, locationId }, { counted, outdated: false }),
    ),
  ];
  return {
    save: (quantity: number) =>
      verbs.run<CountLine>({
        key: "count",
        path: "",
        body: { productId, locationId, quantity },
        queue: t("queuedLabel", { product, quantity: quantityText(quantity, decimals), uom }),
        patch: shown(quantity),
        record: false,
        done: t("saved"),
        queued: t("queued"),
      }),
    clear: () =>
      verbs.run<CountLine>({
        key: "clear",
        method: "DELETE",
        path: String(quantId),
        queue: t("clearLabel", { product }),
        patch: shown(null),
        record: false,
        queued: t("queued"),
      }),
  };
}

/** Whether a count of a line waits for the network, or isn't in the list yet. */
export function useWaitingCounts(space: string, list: QueryKey): (line: Place) => boolean {
  const path = `/erp/${space}/stock/inventory/counts`;
  const waiting = useWaiting(path, list, "POST").filter((item) => item.path === path && item.phase === "waiting");
  return (line) => waiting.some(({ body }) => isSamePlace(body as Place, line));
}

/** How many lines of a location wait to be applied. */
export const countedRead = (space: string, location = 0) =>
  erpRead<{ total: number }>(space, ["stock", "inventory", "counted", location], "stock/inventory", {
    params: { location, filter: "counted", limit: 1 },
    when: location > 0,
  });

type Outdated = Extract<StockApplyAnswer, { outdated: unknown }>;
const isOutdated = (answer: StockApplyAnswer): answer is Outdated => answer.status === "outdated";
const appliedIn = (answer: StockApplyAnswer) => (isOutdated(answer) ? 0 : answer.applied);

/** Makes the counts of a location its stock. */
export function useApplyCounts(space: string, locationId?: number) {
  const t = useTranslations("erp.stock.inventory");
  const verbs = useVerbs({
    path: `/erp/${space}/stock/inventory`,
    key: stockKey(space, "inventory"), // read again even if no answer came
    refresh: [stockKey(space)],
  });
  const waiting = countedRead(space, locationId);
  /**
   * What moved since it was counted, if that keeps the space from applying the counts. `kept`: those that stand all the
   * same. They go first and by name, since more may have moved while the person was asked about them.
   */
  const apply = async (kept: number[] = []) => {
    let before = 0;
    if (kept.length) {
      const quantIds = kept.slice(0, STOCK_APPLY_MAX);
      const first = await verbs.run<StockApplyAnswer>({
        key: "apply",
        body: { locationId, quantIds, keepCounted: true },
        record: false,
        done: (answer) => t("applied", { count: appliedIn(answer) }),
      });
      if (!first) return { isDone: false };
      before = first.status === "sent" ? appliedIn(first.data) : quantIds.length;
    }
    const result = await verbs.run<StockApplyAnswer>({
      key: "apply",
      body: { locationId, keepCounted: false },
      record: false,
      asks: isOutdated,
      wasApplied: async () =>
        !(await queryClient.fetchQuery({ ...waiting, staleTime: freshFor(0), networkMode: "always" })).total,
      done: (answer) => t("applied", { count: before + appliedIn(answer) }),
    });
    const answer = result?.status === "sent" ? result.data : undefined;
    // Once they are kept, the question is over, whatever became of the rest: pressed again, it would keep newer counts.
    const isDone = !!result || kept.length > 0;
    return { isDone, outdated: answer && isOutdated(answer) ? answer.outdated : undefined };
  };
  return { apply, isApplying: !!verbs.running };
}
