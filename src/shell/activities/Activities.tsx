import { useQuery } from "@tanstack/react-query";
import AlarmClock from "lucide-react-native/icons/alarm-clock";
import CalendarClock from "lucide-react-native/icons/calendar-clock";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AccueilActivity } from "@/contract/accueil";
import { homeKey } from "@/contract/cacheKeys";
import { useMarkedDone } from "@/erp/framework/activities";
import { useList } from "@/erp/framework/list/lists";
import { RowList } from "@/erp/framework/list/RowList";
import { useErpContext } from "@/erp/framework/space";
import { ListFallback } from "@/erp/framework/states";
import { useRefetchOnFocus } from "@/offline/reads";
import { ActivityBell } from "@/shell/bar/ActivityBell";
import { domainsOf } from "@/shell/domains/registry";
import { activitiesList, homeRead, useMarkActivityDone } from "@/shell/home/data";
import { SpaceTab } from "@/shell/SpaceTab";
import { Button } from "@/ui/Button";
import { ErrorState } from "@/ui/ErrorState";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { stateOf } from "@/ui/stateOf";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, radius, spacing } from "@/ui/theme";
import { useToday } from "@/ui/useToday";
import { ActivityLine } from "./ActivityLine";
import { ActivitySheet } from "./ActivitySheet";
import { Sends } from "./Sends";
import { inSections, sectionCounts, sectionOf } from "./sections";
import { useLinkedActivity } from "./useLinkedActivity";

export function Activities({ space }: { space: string }) {
  const t = useTranslations("app.coque.activities");
  const activity = useTranslations("erp.accueil.activity");
  const list = useList(activitiesList(space));
  const home = useQuery(homeRead(space));
  useRefetchOnFocus(list.key, homeKey(space)); // an approval ends some, and colleagues plan others
  const domains = domainsOf(useErpContext(space).data);
  const markDone = useMarkActivityDone(space);
  const marked = useMarkedDone(space, list.key);
  const today = useToday();
  const items = inSections(list.items.filter(({ id }) => !marked.has(id)));
  const [opened, setOpened] = useState<AccueilActivity>();
  const linked = useLinkedActivity({ ...list, items }, space);

  const refresh = () => Promise.all([list.refresh(), home.refetch()]);
  const counts = sectionCounts(list.items, list.total, home.data?.activities, marked);
  const hasFailed = stateOf(list.query) === "failed" || stateOf(list.query) === "denied";
  // One that a notification names meanwhile is shown next: a report may be half written.
  if (!opened && linked.activity) setOpened(linked.activity);
  const close = () => {
    if (opened?.id === linked.activity?.id) linked.forget();
    setOpened(undefined);
  };
  return (
    <SpaceTab scroll={false} right={<ActivityBell />}>
      <RowList
        list={{ ...list, items, refresh }}
        heading={(row) => t(sectionOf(row), { count: counts[sectionOf(row)] })}
        caption={(title, row) => (sectionOf(row) === "overdue" ? <LateCaption title={title} /> : undefined)}
        header={
          <>
            <ScreenTitle title={t("title")} />
            <Sends />
          </>
        }
        fallback={
          hasFailed ? (
            <ErrorState error={list.query.error} title={activity("activitiesError")} onRetry={refresh} />
          ) : (
            <ListFallback
              query={list.query}
              rows={3}
              empty={{ icon: CalendarClock, title: t("emptyTitle"), body: t("emptyBody") }}
            />
          )
        }
        footer={
          list.hasMore && (
            <Button
              label={activity("more")}
              variant="ghost"
              size="md"
              loading={list.query.isFetchingNextPage}
              onPress={list.loadMore}
              style={styles.more}
            />
          )
        }
      >
        {(row) => <ActivityLine activity={row} today={today} onOpen={setOpened} onDone={markDone} />}
      </RowList>
      <ActivitySheet activity={opened} space={space} domains={domains} onClose={close} onDone={markDone} />
    </SpaceTab>
  );
}

function LateCaption({ title }: { title: string }) {
  return (
    <View style={styles.late}>
      <AlarmClock size={16} strokeWidth={ICON_STROKE} color={colors.crimson} aria-hidden />
      <T variant="smallStrong" color={colors.crimsonInk} role="heading" aria-level={2}>
        {title}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  more: { marginTop: spacing.md, alignSelf: "center" },
  late: {
    flexDirection: "row",
    alignItems: "center",
    alignSelf: "flex-start",
    gap: 6,
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: radius.pill,
    backgroundColor: colors.crimsonSoft,
  },
});
