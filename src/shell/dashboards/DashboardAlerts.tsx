import Info from "lucide-react-native/icons/info";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { StyleSheet, View } from "react-native";
import type { AccueilDashboard } from "@/contract/accueil";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { asOne } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";

type Alert = AccueilDashboard["alerts"][number];

export function DashboardAlerts({ title, alerts }: { title: string; alerts: Alert[] }) {
  if (!alerts.length) return null;
  return (
    <Section title={title}>
      <ListGroup inset={60}>
        {alerts.map((alert) => (
          <AlertRow key={alert.key} alert={alert} />
        ))}
      </ListGroup>
    </Section>
  );
}

function AlertRow({ alert: { level, title, text } }: { alert: Alert }) {
  const isWarning = level === "warning";
  const Sign = isWarning ? TriangleAlert : Info;
  return (
    <View {...asOne(text ? `${title}. ${text}` : title)} style={styles.row}>
      <View style={[styles.sign, isWarning && styles.warning]}>
        <Sign size={iconSize.sm} strokeWidth={ICON_STROKE} color={isWarning ? colors.crimson : colors.primary} />
      </View>
      <View style={styles.texts}>
        <T variant="smallStrong">{title}</T>
        {text && (
          <T variant="caption" color={colors.mutedForeground}>
            {text}
          </T>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
  },
  sign: {
    width: 32,
    height: 32,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.md,
    backgroundColor: colors.secondary,
  },
  warning: { backgroundColor: colors.crimsonSoft },
  texts: { flex: 1, gap: 2 },
});
