import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { Logo } from "@/ui/Logo";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, radius, spacing } from "@/ui/theme";
import { BarFrame } from "./BarFrame";

const ROLES = { tembra_admin: "admin", tembra_support: "support" } as const;

/** The space bar's twin in the platform team's console. */
export function TeamBar({ roles, right }: { roles: string[]; right?: ReactNode }) {
  const t = useTranslations("app.ui.shell");
  const held = (["tembra_admin", "tembra_support"] as const).find((role) => roles.includes(role));
  const role = held && t(ROLES[held]);
  return (
    <BarFrame right={right} readOnly>
      <View {...asOne(say(t("team"), role))} style={styles.team}>
        <View style={styles.mark}>
          <Logo height={14} inverse />
        </View>
        <View style={styles.texts}>
          <T variant="smallStrong" numberOfLines={1}>
            {t("team")}
          </T>
          {role && (
            <T variant="caption" color={colors.mutedForeground} numberOfLines={1}>
              {role}
            </T>
          )}
        </View>
      </View>
    </BarFrame>
  );
}

const styles = StyleSheet.create({
  team: { maxWidth: "100%", flexDirection: "row", alignItems: "center", gap: spacing.sm },
  mark: {
    width: 28,
    height: 28,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.md,
    backgroundColor: colors.primary,
  },
  texts: { flexShrink: 1, minWidth: 0 },
});
