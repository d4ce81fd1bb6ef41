import { useQuery } from "@tanstack/react-query";
import { erpRead } from "@/offline/reads";

export type DashboardTab = { app: string };

/** The dashboards open to the person. Without a space, nothing is asked. */
export const useDashboardTabs = (space = "") =>
  useQuery(erpRead<DashboardTab[]>(space, ["accueil", "tableaux"], "accueil/tableaux", { fresh: 300_000 })); // milliseconds
