import { useLocalSearchParams } from "expo-router";
import LayoutDashboard from "lucide-react-native/icons/layout-dashboard";
import { useTranslations } from "use-intl";
import { isAccueilDashboardApp } from "@/contract/accueil";
import { usePullRefresh } from "@/offline/reads";
import { dashboardLabelKey } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { EmptyState, NotYetSeenState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { KpiSkeleton } from "@/ui/KpiGrid";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { SkeletonList } from "@/ui/SkeletonList";
import { stateOf } from "@/ui/stateOf";
import { DashboardBody } from "./DashboardBody";
import { PeriodChips } from "./PeriodChips";
import { useDashboard } from "./useDashboard";

/** One app's figures over a period, or the whole space's. */
export function DashboardScreen() {
  const { space = "", app = "" } = useLocalSearchParams<{ space: string; app: string }>();
  return <Dashboard key={`${space}/${app}`} space={space} app={app} />;
}

function Dashboard({ space, app }: { space: string; app: string }) {
  const t = useTranslations("erp.accueil.dashboard");
  const label = useLabel();
  const { query, last, isFormer, period, choose } = useDashboard(space, app);
  const { refreshing, onRefresh } = usePullRefresh(query.refetch);
  const shown = isFormer && query.error ? undefined : last;
  const { options = [] } = last?.dashboard.period ?? {}; // also when another period can't be read, to go back
  return (
    <Screen
      back
      title={isAccueilDashboardApp(app) ? label(dashboardLabelKey(app)) : t("eyebrow")}
      eyebrow={t("eyebrow")}
      lead={shown?.dashboard.subtitle}
      headerAccessory={
        period && (
          <PeriodChips
            options={options}
            value={period}
            onChange={choose}
            isLoading={isFormer && query.fetchStatus === "fetching"}
          />
        )
      }
      refreshing={refreshing && !isFormer}
      onRefresh={onRefresh}
    >
      <OfflineBanner readOnly />
      {isFormer && stateOf(query) === "unseen" && <NotYetSeenState />}
      {shown ? (
        <DashboardBody dashboard={shown.dashboard} at={shown.at} isFormer={isFormer} space={space} />
      ) : (
        <NoFigures query={query} />
      )}
    </Screen>
  );
}

function NoFigures({ query }: Pick<ReturnType<typeof useDashboard>, "query">) {
  const t = useTranslations("erp.accueil.dashboard");
  const state = stateOf(query);
  if (state === "unseen") return <NotYetSeenState />;
  if (state === "missing") return <EmptyState icon={LayoutDashboard} title={t("empty")} body={t("notFound")} />;
  if (query.error) return <ErrorState error={query.error} onRetry={query.refetch} />;
  return (
    <>
      <KpiSkeleton />
      <SkeletonList rows={3} avatar={false} />
    </>
  );
}
