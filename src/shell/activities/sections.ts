import type { AccueilActivity, AccueilHome } from "@/contract/accueil";

const SECTIONS = ["overdue", "today", "upcoming"] as const;
type ActivitySection = (typeof SECTIONS)[number];

export const sectionOf = ({ state }: Pick<AccueilActivity, "state">): ActivitySection =>
  state === "planned" ? "upcoming" : state;

/** Section by section: pages read on either side of midnight may disagree on where a day belongs. */
export const inSections = (activities: AccueilActivity[]): AccueilActivity[] =>
  SECTIONS.flatMap((section) => activities.filter((activity) => sectionOf(activity) === section));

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
