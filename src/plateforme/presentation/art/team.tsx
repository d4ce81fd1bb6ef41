import Building2 from "lucide-react-native/icons/building-2";
import Inbox from "lucide-react-native/icons/inbox";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import ListChecks from "lucide-react-native/icons/list-checks";
import Reply from "lucide-react-native/icons/reply";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useAdminCounters } from "@/plateforme/teamCounters";
import { StatusPill } from "@/ui/StatusPill";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { Arrow, ArtRow, Panel } from "./pieces";

/** What waits for the team now. */
export function BoardArt() {
  const t = useTranslations("erp.admin.board.kpi");
  const counters = useAdminCounters().data;
  const tiles = [
    { icon: LifeBuoy, label: t("incidents"), value: counters?.incidents },
    { icon: Building2, label: t("provisioning"), value: counters?.spaces.provisioning },
    { icon: Inbox, label: t("requests"), value: counters?.requests.new },
    { icon: LayoutGrid, label: t("appRequests"), value: counters?.appRequests },
  ];
  return (
    <View style={styles.grid}>
      {tiles.map(({ icon: Icon, label, value }) => (
        <View key={label} style={styles.counter}>
          <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} />
          <T variant="figure">{value ?? "—"}</T>
          <T variant="caption" color={colors.mutedForeground} numberOfLines={2}>
            {label}
          </T>
        </View>
      ))}
    </View>
  );
}

export function IncidentArt() {
  const t = useTranslations("app.onboarding.team.incidents");
  const status = useTranslations("incidents.status");
  return (
    <Panel ruled>
      <View style={styles.line}>
        <StatusPill label={status("new")} tone="attention" size="sm" />
        <Arrow />
        <StatusPill label={status("in_progress")} tone="info" size="sm" />
        <Arrow />
        <StatusPill label={status("resolved")} tone="success" size="sm" />
      </View>
      <ArtRow icon={Reply} title={t("reply")} detail="INC-…" mono />
    </Panel>
  );
}

export function RequestsArt() {
  const t = useTranslations("app.onboarding.team.requests");
  const bar = (
    <View style={styles.track}>
      <View style={styles.done} />
    </View>
  );
  return (
    <Panel ruled>
      <ArtRow icon={Inbox} title={t("specific")} detail="DS-…" mono />
      <ArtRow icon={ListChecks} title={t("apps")} detail="DM-…" mono />
      <ArtRow icon={Building2} title={t("space")} detail={bar} />
    </Panel>
  );
}

export function ModesArt({ canSwitch }: { canSwitch: boolean }) {
  const t = useTranslations("app.onboarding.team.modes");
  return (
    <Panel centred>
      <View style={styles.switch}>
        <View style={[styles.segment, styles.on]}>
          <T variant="smallStrong" color={colors.primaryForeground}>
            {t("team")}
          </T>
        </View>
        <View style={[styles.segment, !canSwitch && styles.off]}>
          <T variant="smallStrong" color={canSwitch ? colors.primary : colors.mutedForeground}>
            {t("spaces")}
          </T>
        </View>
      </View>
    </Panel>
  );
}

const styles = StyleSheet.create({
  grid: { width: "100%", flexDirection: "row", flexWrap: "wrap", gap: 8 },
  counter: { ...surface, width: "48%", flexGrow: 1, padding: spacing.md, gap: 4 },
  line: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 4 },
  track: { height: 6, marginTop: 6, overflow: "hidden", borderRadius: 3, backgroundColor: colors.muted },
  done: { width: "62%", height: 6, backgroundColor: colors.primary },
  switch: {
    flexDirection: "row",
    gap: 4,
    padding: 4,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.pill,
    backgroundColor: colors.background,
  },
  segment: { minHeight: 44, justifyContent: "center", paddingHorizontal: 16, borderRadius: radius.pill },
  on: { backgroundColor: colors.primary },
  off: { opacity: 0.7 },
});
