import type { InfiniteData } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import {
  ACCUEIL_KPI_KEYS,
  ACCUEIL_TODO_KEYS,
  type AccueilActivity,
  type AccueilDashboard,
  type AccueilHome,
  type ActivitiesPage,
  type DashboardTab,
} from "@/contract/accueil";
import { type ErpBadges, erpBadgesKey } from "@/contract/badges";
import { homeKey } from "@/contract/cacheKeys";
import { useActivityDone } from "@/erp/framework/activities";
import type { ListSource } from "@/erp/framework/list/lists";
import { patch } from "@/erp/framework/writes/cachePatch";
import { queryClient } from "@/offline/queryClient";
import { erpRead } from "@/offline/reads";
import { updateErpBadges } from "@/shell/bar/badges";

const MINUTE = 60_000; // milliseconds

/** Under it lies all that is read of a space's home. */
export const accueilKey = (space: string) => ["erp", space, "accueil"] as const;
const activitiesKey = (space: string) => [...accueilKey(space), "activites"] as const;

export const homeRead = (space: string, when = true) =>
  erpRead<AccueilHome>(space, ["accueil", "home"], "accueil", {
    when,
    fresh: MINUTE,
    timeoutMs: 30_000,
    onAnswer: ({ date, activities: { overdue, today } }) =>
      updateErpBadges(queryClient, space, (badges) =>
        badges.activities && badges.date === date
          ? { ...badges, activities: { ...badges.activities, overdue, today } }
          : badges,
      ),
  });

export const activitiesList = (space: string): ListSource<AccueilActivity> => ({
  key: activitiesKey(space),
  path: `/erp/${space}/accueil/activites`,
});

export const dashboardsRead = (space: string) =>
  erpRead<DashboardTab[]>(space, ["accueil", "tableaux"], "accueil/tableaux", { fresh: 5 * MINUTE });

/** Without a period, the platform takes its own. */
export const dashboardRead = (space: string, app: string, period?: string) =>
  erpRead<AccueilDashboard>(
    space,
    ["accueil", "tableau", app, period ?? "defaut"],
    `accueil/tableaux/${encodeURIComponent(app)}`,
    { params: { period }, fresh: 5 * MINUTE, timeoutMs: 45_000 },
  );

/** The home without the figures and things to do that this build has no words for: the platform may be newer. */
export const homeInWords = (home: AccueilHome): AccueilHome => ({
  ...home,
  kpis: home.kpis.filter(({ key }) => ACCUEIL_KPI_KEYS.includes(key)),
  todo: home.todo.filter(({ key }) => ACCUEIL_TODO_KEYS.includes(key)),
});

/** The home without an activity that was marked done. */
export function homeWithout(home: AccueilHome, id: number): AccueilHome {
  const { items, overdue, today } = home.activities;
  const state = items.find((activity) => activity.id === id)?.state;
  return {
    ...home,
    activities: {
      items: items.filter((activity) => activity.id !== id),
      overdue: overdue - (state === "overdue" ? 1 : 0),
      today: today - (state === "today" ? 1 : 0),
    },
  };
}

const pageWithout = (page: ActivitiesPage, id: number): ActivitiesPage => {
  const items = page.items.filter((activity) => activity.id !== id);
  return items.length < page.items.length ? { ...page, items, total: page.total - 1 } : page;
};

/** `before`: the count when the activity was marked. One that is lower has the mark already. */
export function badgesWithout(badges: ErpBadges, state: AccueilActivity["state"], before = 0): ErpBadges {
  const { activities } = badges;
  if (!activities || activities[state] < before) return badges;
  return { ...badges, activities: { ...activities, [state]: Math.max(0, activities[state] - 1) } };
}

/** Marks an activity of the home or of the Activities tab done: it leaves every list at once. */
export function useMarkActivityDone(space: string) {
  const errors = useTranslations("errors");
  const own = (code: string) => (errors.has(code as "generic") ? errors(code as "generic") : undefined);
  const markDone = useActivityDone(space, { own, storedMessage: true });
  return ({ id, title, state }: AccueilActivity, feedback?: string): void => {
    const before = queryClient.getQueryData<ErpBadges>(erpBadgesKey(space))?.activities?.[state];
    void markDone({
      id,
      title,
      feedback,
      patch: [
        patch<ErpBadges>(erpBadgesKey(space), (badges) => badgesWithout(badges, state, before)),
        patch<AccueilHome>(homeKey(space), (home) => homeWithout(home, id)),
        patch<InfiniteData<ActivitiesPage>>(activitiesKey(space), (data) => ({
          ...data,
          pages: data.pages.map((page) => pageWithout(page, id)),
        })),
      ],
    });
  };
}
