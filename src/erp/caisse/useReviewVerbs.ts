import type { OfflineReviewEntry } from "@/contract/offlineReview";
import { useVerbs, type Verb } from "@/erp/framework";
import { offlineReviewKey } from "@/erp/framework/offlineReview";
import { refreshed } from "@/offline/reads";

/** What a manager decides about an entry. Refused too, the list is read again: somebody else may have settled it. */
export function useReviewVerbs(space: string, entry?: Pick<OfflineReviewEntry, "id" | "kind">) {
  const { id = 0, kind = "pos_order" } = entry ?? {};
  const list = offlineReviewKey(space, kind);
  const verbs = useVerbs({
    path: `/erp/${space}/offline/review/${id}`,
    key: [...list, id],
    refresh: [list, ["erp", space, "caisse"], ["erp", space, "facturation"]],
  });
  const decide = (verb: Verb<OfflineReviewEntry>) =>
    verbs.run({ ...verb, record: false }).finally(() => void refreshed(list));
  return { decide, running: verbs.running };
}
