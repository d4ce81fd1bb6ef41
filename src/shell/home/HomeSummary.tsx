import type { UseQueryResult } from "@tanstack/react-query";
import CircleCheck from "lucide-react-native/icons/circle-check";
import LayoutDashboard from "lucide-react-native/icons/layout-dashboard";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { AccueilActivity, AccueilHome } from "@/contract/accueil";
import type { ErpContext } from "@/contract/fields";
import { useMarkedDone } from "@/erp/framework/activities";
import { openScreen } from "@/erp/framework/open";
import { useConnectivity } from "@/offline/connectivity";
import { ActivityRow } from "@/shell/activities/ActivityRow";
import { ActivitySheet } from "@/shell/activities/ActivitySheet";
import type { DomainManifest } from "@/shell/domains/manifests";
import { domainsOf } from "@/shell/domains/registry";
import { openTab } from "@/shell/navigation/tabs";
import { ErrorState } from "@/ui/ErrorState";
import { KpiGrid, KpiSkeleton } from "@/ui/KpiGrid";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { PendingState } from "@/ui/PendingState";
import { Section } from "@/ui/Section";
import { stateOf } from "@/ui/stateOf";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { homeInWords, homeRead, useMarkActivityDone } from "./data";
import { HomeKpi } from "./HomeKpi";
import { dashboardsHref, linkOf } from "./links";
import { TodoRow } from "./TodoRow";

type HomeSummaryProps = {
  home: UseQueryResult<AccueilHome>;
  isOld: boolean; // of another day
  context?: ErpContext;
  space: string;
  onRetry: () => void;
};

export function HomeSummary({ home, isOld, context, space, onRetry }: HomeSummaryProps) {
  const { data } = home;
  if (data)
    return <Summary home={home} isOld={isOld} data={homeInWords(data)} domains={domainsOf(context)} space={space} />;
  if (stateOf(home) !== "unseen" && home.error) return <ErrorState error={home.error} onRetry={onRetry} />;
  return (
    <View style={styles.block}>
      {stateOf(home) !== "unseen" && <KpiSkeleton />}
      <PendingState query={home} rows={3} />
    </View>
  );
}

type SummaryProps = Pick<HomeSummaryProps, "home" | "isOld" | "space"> & {
  data: AccueilHome;
  domains: DomainManifest[];
};

function Summary({ home, isOld, data, domains, space }: SummaryProps) {
  const t = useTranslations("app.coque.applis");
  const { kpis, dashboards } = data;
  return (
    <View style={styles.block}>
      {kpis.length > 0 && (
        <View style={styles.figures}>
          <KpiGrid>
            {kpis.map((kpi) => {
              const href = linkOf(kpi, space, domains, dashboards, "dashboard");
              return <HomeKpi key={kpi.key} kpi={kpi} old={isOld} onOpen={href && (() => openScreen(href))} />;
            })}
          </KpiGrid>
          <Age home={home} isOld={isOld} />
        </View>
      )}
      {dashboards.length > 0 && (
        <ListGroup>
          <ListRow
            icon={LayoutDashboard}
            title={t("dashboards")}
            value={String(dashboards.length)}
            onPress={() => openScreen(dashboardsHref(space))}
          />
        </ListGroup>
      )}
      <ToDo data={data} domains={domains} space={space} />
    </View>
  );
}

const AGED = 600_000; // milliseconds
/** They are only being read again: on a slow line they would pass for the latest until then. */
const isAged = (isReading: boolean, readAt: number) => isReading && Date.now() - readAt > AGED;

/** Says of when the figures are, while they may be old. Its line always has its room: the rows below would move under the finger. */
function Age({ home, isOld }: Pick<HomeSummaryProps, "home" | "isOld">) {
  const t = useTranslations("erp.accueil.home");
  const format = useFormatter();
  const { online } = useConnectivity();
  const mayBeOld = !online || !!home.error || isOld || isAged(home.isFetching, home.dataUpdatedAt);
  if (!mayBeOld) return <T variant="caption"> </T>;
  const time = format.dateTime(home.dataUpdatedAt, { hour: "2-digit", minute: "2-digit" });
  const date = format.dateTime(home.dataUpdatedAt, { day: "numeric", month: "short" });
  return (
    <T variant="caption" color={colors.mutedForeground}>
      {isOld ? t("updatedOn", { date, time }) : t("updatedAt", { time })}
    </T>
  );
}

const MOST_ROWS = 4;

function ToDo({ data, domains, space }: Omit<SummaryProps, "home" | "isOld">) {
  const t = useTranslations("erp.accueil.home");
  const markDone = useMarkActivityDone(space);
  const marked = useMarkedDone(space, homeRead(space).queryKey);
  const [opened, setOpened] = useState<AccueilActivity>();
  const todo = data.todo.slice(0, MOST_ROWS);
  const activities = data.activities.items.filter(({ id }) => !marked.has(id)).slice(0, MOST_ROWS - todo.length);
  return (
    <Section title={t("todo")} action={{ label: t("seeAll"), onPress: () => openTab("activites", { root: true }) }}>
      <ListGroup>
        {todo.map((item) => {
          const href = linkOf(item, space, domains, data.dashboards);
          return <TodoRow key={item.key} item={item} onOpen={href && (() => openScreen(href))} />;
        })}
        {activities.map((activity) => (
          <ActivityRow key={activity.id} activity={activity} onOpen={setOpened} onDone={markDone} />
        ))}
        {!todo.length && !activities.length && (
          <ListRow
            icon={CircleCheck}
            iconTone="success"
            title={t("nothingTodo")}
            titleLines={2}
            subtitle={t("nothingTodoHint")}
          />
        )}
      </ListGroup>
      <ActivitySheet
        activity={opened}
        space={space}
        domains={domains}
        onClose={() => setOpened(undefined)}
        onDone={markDone}
      />
    </Section>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.xl },
  figures: { gap: spacing.sm },
});
