import { type Href, router } from "expo-router";
import { useTranslations } from "use-intl";
import type { AdminIncidentList } from "@/contract/admin";
import type { AnyQuery } from "@/erp/framework/states";
import type { AdminCounters } from "@/plateforme/teamCounters";
import { NotYetSeenState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { Kpi, type KpiProps } from "@/ui/Kpi";
import { KpiGrid, KpiSkeleton } from "@/ui/KpiGrid";
import { stateOf } from "@/ui/stateOf";

type CountersProps = { query: AnyQuery & { data?: AdminCounters }; counts?: AdminIncidentList["counts"] };

/** Six figures, each the way to the list behind it. */
export function Counters({ query, counts }: CountersProps) {
  const t = useTranslations("erp.admin.board.kpi");
  const { data, error, refetch } = query;
  if (stateOf(query) === "unseen") return <NotYetSeenState />;
  if (!data) return error ? <ErrorState error={error} onRetry={refetch} /> : <KpiSkeleton count={6} />;
  const { spaces, requests, appRequests } = data;
  const { provisioning, failed } = spaces;
  const waiting = counts?.waiting_customer;
  const to = (pathname: string, filtre: string) => () => router.navigate({ pathname, params: { filtre } } as Href);
  const figures: KpiProps[] = [
    {
      label: t("provisioning"),
      value: String(provisioning),
      caption: t("spaces", { count: provisioning }),
      onPress: to("/admin/espaces", "provisioning"),
    },
    {
      label: t("failed"),
      value: String(failed),
      caption: failed ? undefined : t("noneFailed"),
      pill: failed ? t("toRetry") : undefined,
      onPress: to("/admin/espaces", "failed"),
    },
    {
      label: t("incidents"),
      value: String(counts?.todo ?? data.incidents),
      caption: t("incidentsHint"),
      pill: counts?.new ? t("newIncidents", { count: counts.new }) : undefined,
      onPress: to("/admin/incidents", "todo"),
    },
    {
      label: t("waiting"),
      value: waiting === undefined ? "—" : String(waiting),
      caption: t("waitingHint", { count: waiting ?? 0 }),
      onPress: to("/admin/incidents", "waiting_customer"),
    },
    {
      label: t("requests"),
      value: String(requests.new),
      caption: t("requestsHint", { count: requests.new }),
      onPress: to("/admin/demandes", "new"),
    },
    {
      label: t("appRequests"),
      value: String(appRequests),
      caption: t("appRequestsHint", { count: appRequests }),
      onPress: to("/admin/demandes", "new"),
    },
  ];
  return (
    <KpiGrid>
      {figures.map((figure) => (
        <Kpi key={figure.label} {...figure} />
      ))}
    </KpiGrid>
  );
}
