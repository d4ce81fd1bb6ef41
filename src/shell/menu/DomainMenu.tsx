/*
 * Lists where one can go within a domain and marks the entry that the screen shows. The domain's
 * sections are first cut down to what the space's apps and the person's rights allow, then to what
 * the filter matches. A press on a row goes to the tabs' shared shell state, which also holds the
 * open screen that the mark is worked out from.
 */
import { useQuery } from "@tanstack/react-query";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useCurrentSpace } from "@/core/auth";
import { useErpContext } from "@/erp/framework/space";
import type { DomainManifest, MenuEntry } from "@/shell/domains/manifests";
import { useLabel } from "@/shell/domains/useLabel";
import { dashboardsRead } from "@/shell/home/data";
import { currentTab, openRubric, openTab, shell, topOfTab } from "@/shell/navigation/tabs";
import { SearchBar } from "@/ui/SearchBar";
import { T } from "@/ui/T";
import { colors, GUTTER, spacing } from "@/ui/theme";
import { activeEntryKey, dashboardEntry, entryHref, sectionsWith, visibleSections } from "./entries";
import { MenuRow } from "./MenuRow";
import { useMenuRights } from "./useMenuRights";

/**
 * The filter field appears from nine rows on, the dashboard's row included: one dashboard and
 * eight entries make 9 > 8.
 */
const MOST_UNFILTERED = 8; // rows
const NONE: string[] = [];

/** A domain's lists, filters and views, and the way back to all apps. */
export function DomainMenu({ app }: { app: DomainManifest }) {
  const t = useTranslations("app.coque.menu");
  const label = useLabel();
  const [filter, setFilter] = useState("");
  const [height, setHeight] = useState<number>(); // unfiltered: the field must not move while one types
  const subdomain = useCurrentSpace().space?.subdomain ?? "";
  // Until the context has loaded, no app counts as present, so entries that need one stay out.
  const apps = useErpContext(subdomain).data?.apps ?? NONE;
  const holds = useMenuRights(subdomain);
  const tabs = shell.useValue(({ tabsNav }) => tabsNav);
  const dashboards = useQuery(dashboardsRead(app.dashboard ? subdomain : "")).data;

  // With another tab in front there is no top screen here, and so no row is marked.
  const top = currentTab(tabs) === "applis" ? topOfTab("applis", tabs) : null;
  // A dashboard named by the domain isn't enough: the space's own list has to contain it too.
  const hasDashboard = !!app.dashboard && !!dashboards?.some((one) => one.app === app.dashboard);
  const dashboard = hasDashboard ? [dashboardEntry(app.dashboard!)] : [];
  const sections = visibleSections(app, apps, holds);
  // Worked out before the filter applies, so typing can't move the mark to another row.
  const active = activeEntryKey([{ entries: dashboard }, ...sections], top);
  // Counts the unfiltered rows. If it counted the shown ones, the field would vanish as soon as a
  // filter left eight or fewer.
  const count = sections.reduce((sum, { entries }) => sum + entries.length, dashboard.length);
  const wanted = filter.trim().toLocaleLowerCase();
  // Matches anywhere in the translated label, whatever the case: " Fac " becomes "fac" and finds
  // "Factures". A filter of blanks only counts as none.
  const shown = wanted
    ? sectionsWith(sections, (entry) => label(entry.labelKey).toLocaleLowerCase().includes(wanted))
    : sections;

  const rowOf = (entry: MenuEntry) => {
    const isActive = entry.key === active;
    // The active entry is on screen already, so pressing it just closes the menu.
    const press = () => (isActive ? shell.set({ menuOpen: false }) : openRubric(entryHref(entry, subdomain)));
    return <MenuRow key={entry.key} label={label(entry.labelKey)} isActive={isActive} onPress={press} />;
  };
  return (
    <ScrollView
      style={[styles.scroll, wanted !== "" && { height }]}
      onLayout={({ nativeEvent }) => !wanted && setHeight(nativeEvent.layout.height)}
      contentContainerStyle={styles.body}
      bounces={false}
      keyboardShouldPersistTaps="handled"
    >
      {count > MOST_UNFILTERED && (
        <SearchBar value={filter} onChangeText={setFilter} placeholder={t("filter")} style={styles.filter} />
      )}
      {!wanted && dashboard.map(rowOf)}
      {shown.map(({ key, titleKey, entries }) => (
        <View key={key}>
          {titleKey && (
            <T variant="overline" color={colors.mutedForeground} role="heading" aria-level={2} style={styles.heading}>
              {label(titleKey)}
            </T>
          )}
          {entries.map(rowOf)}
        </View>
      ))}
      <View style={styles.rule} />
      <MenuRow icon={LayoutGrid} label={t("allApps")} onPress={() => openTab("applis", { root: true })} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroll: { flexShrink: 1 },
  body: { paddingHorizontal: GUTTER - spacing.xs, paddingTop: spacing.xs, paddingBottom: spacing.md },
  filter: { marginBottom: spacing.sm, marginHorizontal: spacing.xs },
  heading: { paddingHorizontal: spacing.md, paddingTop: spacing.md, paddingBottom: spacing.xs },
  rule: {
    height: StyleSheet.hairlineWidth,
    marginVertical: spacing.sm,
    marginHorizontal: spacing.md,
    backgroundColor: colors.border,
  },
});
