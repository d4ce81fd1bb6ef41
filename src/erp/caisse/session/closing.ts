import type { CaisseSession } from "@/contract/caisse";
import { round } from "@/core/round";

type Drawer = Pick<CaisseSession, "cashControl" | "expectedCash">;
type Limit = Pick<CaisseSession, "authorizedDifference" | "isManager">;

/** Counted less expected, to the cent. Null: nothing was counted, or this register doesn't count. */
export const cashGap = ({ cashControl, expectedCash }: Drawer, counted: number | null): number | null =>
  cashControl && counted !== null ? round(counted - (expectedCash?.amount ?? 0), 2) + 0 : null; // + 0: never "-0.00"

/** May only a manager close with such a gap? */
export const isOverLimit = ({ authorizedDifference, isManager }: Limit, gap: number | null): boolean =>
  gap !== null && !!authorizedDifference && !isManager && Math.abs(gap) > authorizedDifference.amount;
