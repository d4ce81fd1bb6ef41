import { router, useLocalSearchParams } from "expo-router";
import Building2 from "lucide-react-native/icons/building-2";
import Headset from "lucide-react-native/icons/headset";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import UserRound from "lucide-react-native/icons/user-round";
import { StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { AdminIncidentDetail } from "@/contract/admin";
import { leaveScreen, openScreen } from "@/erp/framework/open";
import { QueryState } from "@/erp/framework/states";
import { usePullRefresh } from "@/offline/reads";
import { Entry } from "@/plateforme/incidents/Entry";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { StatusPill } from "@/ui/StatusPill";
import { spacing } from "@/ui/theme";
import { useAdminIncident } from "../reads";
import { TeamPill } from "../statuses";
import { useCatalogNames } from "../useCatalogNames";
import { StatusActions } from "./StatusActions";
import { TeamReply } from "./TeamReply";

const LIST = "/admin/incidents";

/** One incident as the team handles it. */
export function TeamIncident() {
  const { id = "" } = useLocalSearchParams<{ id: string }>();
  const t = useTranslations("erp.admin.incident");
  const toList = useTranslations("incidents.admin")("back");
  const query = useAdminIncident(id);
  const pull = usePullRefresh(query.refetch);
  const incident = query.data;
  const back = () => leaveScreen(LIST);
  if (!incident) {
    const action = { label: toList, onPress: () => router.replace(LIST) };
    return (
      <Screen back={back} label={t("label")} {...pull}>
        <QueryState query={query} missing={{ icon: LifeBuoy, title: t("notFound"), body: t("notFoundBody"), action }} />
      </Screen>
    );
  }
  const { reference, title, entries } = incident;
  const messages = entries.filter(({ kind }) => kind === "message").length;
  return (
    <Screen back={back} label={reference} title={title} headerAccessory={<States incident={incident} />} {...pull}>
      <StatusActions incident={incident} />
      <AboutIncident incident={incident} />
      <Section title={t("thread", { count: messages })}>
        <View role="list" style={styles.entries}>
          {entries.map((entry) => (
            <Entry key={entry.id} entry={entry} forTeam />
          ))}
        </View>
      </Section>
      <TeamReply incident={incident} />
    </Screen>
  );
}

function States({ incident: { status, impact, unread } }: { incident: AdminIncidentDetail }) {
  const t = useTranslations("incidents.admin");
  return (
    <View style={styles.pills}>
      <TeamPill of="incident" state={status} size="md" />
      <TeamPill of="impact" state={impact} size="md" />
      {unread && <StatusPill label={t("awaiting")} tone="attention" icon={TriangleAlert} />}
    </View>
  );
}

function AboutIncident({ incident }: { incident: AdminIncidentDetail }) {
  const t = useTranslations("erp.admin.incident");
  const texts = useTranslations("incidents");
  const format = useFormatter();
  const { appName } = useCatalogNames();
  const { space, app, reporterName, createdAt, handledBy } = incident;
  const date = format.dateTime(Date.parse(createdAt), { dateStyle: "long", timeStyle: "short" });
  return (
    <ListGroup>
      <ListRow
        icon={Building2}
        title={space.companyName}
        titleLines={2}
        meta={addressOf(space.subdomain)}
        accessibilityHint={texts("admin.openSpace")}
        onPress={() => openScreen(`/admin/espaces/${space.id}`)}
      />
      <ListRow icon={LayoutGrid} title={app ? appName(app) : texts("report.general")} subtitle={t("appLabel")} />
      <ListRow icon={UserRound} title={reporterName} subtitle={t("reportedOn", { date })} subtitleLines={0} />
      {handledBy && <ListRow icon={Headset} title={handledBy} subtitle={t("handledByLabel")} />}
    </ListGroup>
  );
}

const styles = StyleSheet.create({
  entries: { gap: spacing.md },
  pills: { flexDirection: "row", flexWrap: "wrap", gap: spacing.xs, paddingTop: spacing.xs },
});
