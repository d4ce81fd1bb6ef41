import { useLocalSearchParams } from "expo-router";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { RowList } from "@/erp/framework/list/RowList";
import { openScreen } from "@/erp/framework/open";
import { ListFallback } from "@/erp/framework/states";
import { useWaiting } from "@/erp/framework/writes/useWaiting";
import { useRefetchOnFocus } from "@/offline/reads";
import { PLATFORM_KEYS, useIncidents, useOwnerSpaces } from "@/plateforme/reads";
import { Button } from "@/ui/Button";
import { FilterChips } from "@/ui/FilterChips";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { Section } from "@/ui/Section";
import { colors, radius } from "@/ui/theme";
import { IncidentRow, QueuedIncidentRow } from "./IncidentRow";
import { type QueuedReport, queuedReports } from "./queuedReports";

const FILTERS = {
  open: (isResolved: boolean) => !isResolved,
  resolved: (isResolved: boolean) => isResolved,
  all: () => true,
};
type Filter = keyof typeof FILTERS;

/** What an account holder reported, in one space or in all, and what waits to be sent. */
export function Incidents() {
  const { espace } = useLocalSearchParams<{ espace?: string }>();
  const t = useTranslations("erp.plateforme.incidents");
  const mine = useTranslations("incidents.mine");
  const query = useIncidents();
  const spaces = useOwnerSpaces().data ?? [];
  const unread = useWaiting("/spaces", PLATFORM_KEYS.incidents, "POST");
  const [filter, setFilter] = useState<Filter>("open");
  useRefetchOnFocus(PLATFORM_KEYS.incidents);

  const scope = (query.data ?? []).filter(({ space }) => !espace || space.id === espace);
  const within = (one: Filter) => scope.filter(({ status }) => FILTERS[one](status === "resolved"));
  const queued = queuedReports(unread, spaces, espace);
  const waiting = queued.filter(({ phase }) => phase === "waiting");
  const onTheirWay = queued.filter(({ phase }) => phase !== "waiting");
  const report = () => openScreen({ pathname: "/incidents/nouveau", params: espace ? { espace } : {} });
  return (
    <Screen back scroll={false} footer={<Button label={t("report")} icon={Plus} onPress={report} />}>
      <RowList
        list={{ items: within(filter), refresh: query.refetch }}
        inset={64}
        header={
          <>
            <ScreenTitle
              eyebrow={spaces.find(({ id }) => id === espace)?.companyName}
              title={mine("title")}
              lead={mine("lead")}
            />
            {onTheirWay.length > 0 && <QueuedReports reports={onTheirWay} />}
            {waiting.length > 0 && (
              <Section title={t("queuedTitle")} description={t("queuedLead")}>
                <QueuedReports reports={waiting} />
              </Section>
            )}
            {scope.length > 0 && (
              <FilterChips
                label={mine("title")}
                value={filter}
                onChange={setFilter}
                options={(Object.keys(FILTERS) as Filter[]).map((value) => ({
                  value,
                  label: t(`filters.${value}`),
                  count: within(value).length,
                }))}
              />
            )}
          </>
        }
        fallback={
          <ListFallback
            query={query}
            rows={3}
            empty={{
              icon: LifeBuoy,
              ...(scope.length ? { title: t("emptyFilter") } : { title: t("emptyTitle"), body: mine("empty") }),
            }}
          />
        }
      >
        {(incident) => <IncidentRow incident={incident} showSpace={!espace} />}
      </RowList>
    </Screen>
  );
}

const QueuedReports = ({ reports }: { reports: QueuedReport[] }) => (
  <View style={styles.queued}>
    {reports.map(({ id, ...row }) => (
      <QueuedIncidentRow key={id} {...row} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  queued: {
    borderRadius: radius.xl,
    borderCurve: "continuous",
    borderWidth: 1.5,
    borderStyle: "dashed",
    borderColor: colors.input,
    backgroundColor: colors.card,
  },
});
