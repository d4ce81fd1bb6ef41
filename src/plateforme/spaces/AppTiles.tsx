import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AppSlug } from "@/contract/catalogue";
import { useAppName } from "@/plateforme/useAppName";
import { APP_ICONS } from "@/shell/domains/apps";
import { say } from "@/ui/say";
import { T, useRoom } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";

export type AppTile = { slug: AppSlug; state?: "installing" | "pending" };

const NARROW = 330; // points at a plain font size: half of it would break the apps' names

/** A space's apps, two in a row where there is room; those to come are dashed. */
export function AppTiles({ apps }: { apps: AppTile[] }) {
  const t = useTranslations();
  const nameOf = useAppName();
  const isNarrow = useRoom() < NARROW;
  return (
    <View role="list" style={styles.grid}>
      {apps.map(({ slug, state }) => {
        const Icon = APP_ICONS[slug];
        const name = nameOf(slug);
        const standing =
          state && t(state === "installing" ? "common.addApps.installing" : "account.appRequests.status.pending");
        return (
          <View
            key={slug}
            accessible
            role="listitem"
            aria-label={say(name, standing)}
            style={[styles.tile, isNarrow && styles.wide, state && styles.ahead]}
          >
            {Icon && (
              <Icon
                size={iconSize.sm}
                strokeWidth={ICON_STROKE}
                color={state ? colors.mutedForeground : colors.primary}
                aria-hidden
              />
            )}
            <View style={styles.texts}>
              <T variant="smallStrong" numberOfLines={2}>
                {name}
              </T>
              {standing && (
                <T variant="caption" color={colors.mutedForeground} numberOfLines={2}>
                  {standing}
                </T>
              )}
            </View>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  tile: {
    flexGrow: 1,
    flexBasis: "47%",
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: radius.lg,
    borderCurve: "continuous",
    borderWidth: 1,
    borderColor: colors.tile,
    backgroundColor: colors.tile,
  },
  wide: { flexBasis: "100%" },
  ahead: { borderStyle: "dashed", borderColor: colors.input, backgroundColor: colors.card },
  texts: { flex: 1, minWidth: 0 },
});
