import type { UseQueryResult } from "@tanstack/react-query";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import { StyleSheet, useWindowDimensions, View, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import type { ErpContext } from "@/contract/fields";
import { openScreen } from "@/erp/framework/open";
import { useConnectivity } from "@/offline/connectivity";
import { type AppEntry, appEntries, appHref, groupEntries } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { openTab } from "@/shell/navigation/tabs";
import { EmptyState, NotYetSeenState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { useGutter } from "@/ui/Screen";
import { Skeleton, SkeletonGroup } from "@/ui/Skeleton";
import { stateOf } from "@/ui/stateOf";
import { T, useFontScale } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { AppTile } from "./AppTile";

type AppsGridProps = { context: UseQueryResult<ErpContext>; space: string; onRetry: () => void };

const GAP = 8;
const WIDEST = 720;

/** All apps of the space, by family. */
export function AppsGrid({ context, space, onRetry }: AppsGridProps) {
  const t = useTranslations("app.coque.applis");
  if (stateOf(context) === "unseen") return <NotYetSeenState />;
  return (
    <View style={styles.block}>
      <T variant="heading" role="heading" aria-level={2}>
        {t("apps")}
      </T>
      <Content context={context} space={space} onRetry={onRetry} />
    </View>
  );
}

function Content({ context, space, onRetry }: AppsGridProps) {
  const t = useTranslations("erp.accueil");
  const tile = useTileWidth();
  const { data } = context;
  if (!data && context.error) return <ErrorState error={context.error} onRetry={onRetry} />;
  if (!data) {
    return (
      <SkeletonGroup>
        <View style={styles.tiles}>
          {Array.from({ length: 8 }, (_, index) => (
            <Skeleton key={String(index)} width={tile.width as number} height={88} />
          ))}
        </View>
      </SkeletonGroup>
    );
  }
  const entries = appEntries(data);
  if (!entries.length) return <EmptyState icon={LayoutGrid} title={t("apps.emptyTitle")} body={t("apps.empty")} />;
  return (
    <>
      {groupEntries(entries).map(({ group, entries: own }) => (
        <View key={group} style={styles.group}>
          <T variant="overline" color={colors.mutedForeground} role="heading" aria-level={3}>
            {t(`groups.${group}`)}
          </T>
          <View style={styles.tiles}>
            {own.map((entry) => (
              <EntryTile key={entry.key} entry={entry} space={space} style={tile} />
            ))}
          </View>
        </View>
      ))}
      {entries.some(({ manifest }) => !manifest) && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("apps.soonNote")}
        </T>
      )}
    </>
  );
}

function EntryTile({ entry, space, style }: { entry: AppEntry; space: string; style: ViewStyle }) {
  const t = useTranslations("erp.accueil.apps");
  const label = useLabel();
  const { online } = useConnectivity();
  const { app, icon, labelKey, manifest } = entry;
  const name = label(labelKey);
  if (!manifest) return <AppTile icon={icon} label={name} status={t("soon")} hint={t("soonHint")} style={style} />;
  const isCutOff = !!manifest.requiresOnline && !online;
  const open = () => (manifest.slug === "discussions" ? openTab("chats") : openScreen(appHref(manifest, app, space)));
  return (
    <AppTile
      icon={icon}
      label={name}
      status={isCutOff ? t("onlineOnly") : undefined}
      disabled={isCutOff}
      onPress={open}
      style={style}
    />
  );
}

function useTileWidth(): ViewStyle {
  const { width } = useWindowDimensions();
  const { left, right } = useSafeAreaInsets();
  const gutter = useGutter();
  const scale = useFontScale();
  const columns = width >= 600 ? 6 : scale > 1.5 ? 2 : scale > 1.15 ? 3 : 4;
  const room = Math.min(width - 2 * gutter - left - right, WIDEST);
  return { width: Math.floor((room - GAP * (columns - 1)) / columns) };
}

const styles = StyleSheet.create({
  block: { gap: spacing.lg },
  group: { gap: spacing.sm },
  tiles: { flexDirection: "row", flexWrap: "wrap", gap: GAP },
});
