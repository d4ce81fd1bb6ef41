import { useLocalSearchParams } from "expo-router";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { IncidentDetail } from "@/contract/incidents";
import { leaveScreen } from "@/erp/framework/open";
import { useStatus } from "@/erp/framework/record/useStatus";
import { QueryState } from "@/erp/framework/states";
import { queryClient } from "@/offline/queryClient";
import { usePullRefresh } from "@/offline/reads";
import { PLATFORM_KEYS, useIncident } from "@/plateforme/reads";
import { useAppName } from "@/plateforme/useAppName";
import { SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { IMPACT_TONES, INCIDENT_TONES } from "@/shell/spaces/tones";
import { Screen } from "@/ui/Screen";
import { StatusPill } from "@/ui/StatusPill";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { Entry } from "./Entry";
import { ReplyCard } from "./ReplyCard";

const back = () => leaveScreen("/incidents");

/** One incident, and what was written about it. */
export function Incident() {
  const { id = "" } = useLocalSearchParams<{ id: string }>();
  const query = useIncident(id);
  const pull = usePullRefresh(query.refetch);
  const incident = query.data;
  useListInStep(incident);
  if (!incident) {
    return (
      <Screen back={back}>
        <QueryState query={query} rows={4} />
      </Screen>
    );
  }
  const { reference, title, entries } = incident;
  return (
    <Screen back={back} label={reference} title={title} headerAccessory={<About incident={incident} />} {...pull}>
      <View role="list" style={styles.entries}>
        {entries.map((entry) => (
          <Entry key={entry.id} entry={entry} />
        ))}
      </View>
      <ReplyCard incident={incident} />
    </Screen>
  );
}

/** The list marks what is unread, and when the last message came: both change as this one is read. */
function useListInStep(incident: IncidentDetail | undefined): void {
  const stamp = incident && `${incident.id} ${incident.lastMessageAt}`;
  useEffect(() => {
    if (stamp) void queryClient.invalidateQueries({ queryKey: PLATFORM_KEYS.incidents, exact: true });
  }, [stamp]);
}

function About({ incident }: { incident: IncidentDetail }) {
  const t = useTranslations("incidents");
  const statusOf = useStatus("incidents.status", INCIDENT_TONES);
  const impactOf = useStatus("incidents.impacts", IMPACT_TONES);
  const appName = useAppName();
  const format = useFormatter();
  const { status, impact, app, createdAt, space } = incident;
  return (
    <View style={styles.about}>
      <View style={styles.pills}>
        <StatusPill {...statusOf(status)} />
        <StatusPill {...impactOf(impact)} dot={false} />
      </View>
      <T variant="small" color={colors.inkSoft}>
        {dots(
          space.companyName,
          app ? appName(app) : t("report.general"),
          format.dateTime(Date.parse(createdAt), { dateStyle: "long" }),
        )}
      </T>
      <SpaceAddress subdomain={space.subdomain} />
    </View>
  );
}

const styles = StyleSheet.create({
  entries: { gap: spacing.md },
  about: { gap: spacing.sm, paddingTop: spacing.xs },
  pills: { flexDirection: "row", flexWrap: "wrap", gap: spacing.xs },
});
