import type { AccueilActivity, AccueilHome } from "@/contract/accueil";

export type ActivitySection = "overdue" | "today" | "upcoming";

export const sectionOf = ({ state }: Pick<AccueilActivity, "state">): ActivitySection =>
  state === "planned" ? "upcoming" : state;

/** How many there are in each section: as the home counts them, else as many as are loaded. */
export function sectionCounts(
  loaded: AccueilActivity[],
  total: number,
  home: AccueilHome["activities"] | undefined,
): Record<ActivitySection, number> {
  const held = (section: ActivitySection) => loaded.filter((activity) => sectionOf(activity) === section).length;
  const overdue = home?.overdue ?? held("overdue");
  const today = home?.today ?? held("today");
  return { overdue, today, upcoming: Math.max(total - overdue - today, held("upcoming")) };
}
