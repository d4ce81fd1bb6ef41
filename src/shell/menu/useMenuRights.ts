import { useSyncExternalStore } from "react";
import type { AppRights } from "@/contract/fields";
import { queryClient } from "@/offline/queryClient";
import type { Right } from "@/shell/domains/manifests";

/** Where the domains' own screens leave what answers a right. */
const ANSWERS: Record<Right, { key: [string, string]; holds(answer: never): boolean }> = {
  accounting: { key: ["facturation", "rights"], holds: ({ accounting }: AppRights) => accounting === true },
  leaveApprover: {
    key: ["conges", "summary"],
    holds: ({ isApprover }: { isApprover: boolean }) => isApprover === true,
  },
  timesheetApprover: {
    key: ["feuilles-de-temps", "can-see-team"],
    holds: (canSeeTeam: boolean) => canSeeTeam === true,
  },
  expenseApprover: { key: ["depenses", "approvals"], holds: ({ total }: { total?: number }) => (total ?? 0) > 0 },
};
const RIGHTS = Object.keys(ANSWERS) as Right[];

const subscribe = (listener: () => void) => queryClient.getQueryCache().subscribe(listener);

/** The rights that the phone knows of. Nothing is fetched: the menu opens at once, and offline too. */
export function useMenuRights(space: string): (right: Right) => boolean {
  const held = useSyncExternalStore(subscribe, () =>
    RIGHTS.filter((right) => {
      const { key, holds } = ANSWERS[right];
      const answer = queryClient.getQueryData(["erp", space, ...key]);
      return answer !== undefined && answer !== null && holds(answer as never);
    }).join(" "),
  );
  return (right) => held.split(" ").includes(right);
}
