import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import type { AccueilDashboard, DashboardPeriod } from "@/contract/accueil";
import { dashboardRead } from "@/shell/home/data";

type Shown = { dashboard: AccueilDashboard; at: number }; // at: when it was fetched

/** A dashboard for a period. Until that one has come, the former period's figures stay, with their own time. */
export function useDashboard(space: string, app: string, period?: DashboardPeriod) {
  const query = useQuery(dashboardRead(space, app, period));
  const { data, dataUpdatedAt } = query;
  const [last, setLast] = useState<Shown>();
  if (data && (data !== last?.dashboard || dataUpdatedAt !== last.at)) setLast({ dashboard: data, at: dataUpdatedAt });
  return { query, last, isFormer: !data && !!last };
}
