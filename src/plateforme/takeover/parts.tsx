import Info from "lucide-react-native/icons/info";
import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { Card } from "@/ui/Card";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";

/** The card of a takeover: what changes in it is said. */
export function TakeoverCard({ lead, children }: { lead?: string; children: ReactNode }) {
  const t = useTranslations("start.company.mv");
  return (
    <Card aria-live="polite">
      <T variant="heading" role="heading" aria-level={2}>
        {t("title")}
      </T>
      {lead && (
        <T variant="small" color={colors.inkSoft}>
          {lead}
        </T>
      )}
      {children}
    </Card>
  );
}

export const Remarque = ({ children }: { children: string }) => (
  <View style={styles.row}>
    <Info size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.mutedForeground} style={styles.icon} aria-hidden />
    <T variant="small" color={colors.inkSoft} style={styles.text}>
      {children}
    </T>
  </View>
);

export const Working = ({ label }: { label: string }) => (
  <View accessible role="progressbar" aria-label={label} style={styles.row}>
    <ActivityIndicator color={colors.primary} />
    <T variant="small" style={styles.text}>
      {label}
    </T>
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: spacing.sm },
  icon: { marginTop: 2 },
  text: { flex: 1 },
});
