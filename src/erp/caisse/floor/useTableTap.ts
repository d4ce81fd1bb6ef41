import type { UseQueryResult } from "@tanstack/react-query";
import { useNavigation } from "expo-router";
import { useRef, useState } from "react";
import type { CaisseFloorPlan, CaisseTable } from "@/contract/caisse";
import { phoneClock, within } from "@/core/async";
import { whileOnline } from "@/offline/reads";

type FloorQuery = Pick<UseQueryResult<CaisseFloorPlan>, "data" | "refetch">;

const PATIENCE = 4000; // milliseconds that a waiter looks at a table that doesn't open

/** Undefined: without a network, or not in time. */
async function readAnew(refetch: FloorQuery["refetch"]): Promise<CaisseFloorPlan | undefined> {
  let plan: CaisseFloorPlan | undefined;
  const read = refetch().then(({ data }) => {
    plan = data;
  });
  await within(phoneClock, PATIENCE, whileOnline(read));
  return plan;
}

/** A table that seems free is looked at again first: taken a moment ago on another phone, it would get a second order. */
export function useTableTap({ data: plan, refetch }: FloorQuery, enter: (table: CaisseTable) => void) {
  const navigation = useNavigation();
  const [asked, setAsked] = useState<number>();
  const tapped = useRef<number>(undefined); // of several taps the last one counts

  async function press(id: number): Promise<void> {
    const tableIn = (from?: CaisseFloorPlan) => from?.tables.find((one) => one.id === id);
    const table = tableIn(plan);
    tapped.current = id;
    if (!table) return;
    if (table.orderIds.length) return enter(table);
    setAsked(id);
    const latest = await readAnew(refetch);
    setAsked((now) => (now === id ? undefined : now));
    const now = latest ? tableIn(latest) : table;
    if (now && tapped.current === id && navigation.isFocused()) enter(now);
  }
  return { asked, press };
}
