import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import type { AccueilDashboard, DashboardPeriod } from "@/contract/accueil";
import { queryClient } from "@/offline/queryClient";
import { dashboardRead } from "@/shell/home/data";

type Shown = { dashboard: AccueilDashboard; at: number }; // at: when it was fetched

/** A dashboard over a period. Until another period's figures have come, the former ones stay, with their own time. */
export function useDashboard(space: string, app: string) {
  const [period, setPeriod] = useState<DashboardPeriod>(); // none: the platform's own choice
  const query = useQuery(dashboardRead(space, app, period));
  const { data, dataUpdatedAt } = query;
  const [last, setLast] = useState<Shown>();
  if (data && (data !== last?.dashboard || dataUpdatedAt !== last.at)) setLast({ dashboard: data, at: dataUpdatedAt });

  const choose = (wanted: DashboardPeriod) => {
    // The platform's own choice lies on the phone under no period: by its name it would be missing there.
    const usual = queryClient.getQueryData<AccueilDashboard>(dashboardRead(space, app).queryKey)?.period?.value;
    setPeriod(wanted === usual ? undefined : wanted);
  };
  return { query, last, isFormer: !data && !!last, period: period ?? last?.dashboard.period?.value, choose };
}
