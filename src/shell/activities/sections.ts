import type { AccueilActivity, AccueilHome } from "@/contract/accueil";

const SECTIONS = ["overdue", "today", "upcoming"] as const;
type ActivitySection = (typeof SECTIONS)[number];

export const sectionOf = ({ state }: Pick<AccueilActivity, "state">): ActivitySection =>
  state === "planned" ? "upcoming" : state;

/** Section by section: pages read on either side of midnight may disagree on where a day belongs. */
export const inSections = (activities: AccueilActivity[]): AccueilActivity[] =>
  SECTIONS.flatMap((section) => activities.filter((activity) => sectionOf(activity) === section));

/**
 * How many there are in each section: as the home counts them, and never fewer than are loaded. What was marked done here
 * and is loaded again while its mark still waits is in both counts.
 */
export function sectionCounts(
  loaded: AccueilActivity[],
  total: number,
  home: AccueilHome["activities"] | undefined,
  marked: Set<number>,
): Record<ActivitySection, number> {
  const held = (section: ActivitySection) => loaded.filter((activity) => sectionOf(activity) === section);
  const less = (section: ActivitySection) => held(section).filter(({ id }) => marked.has(id)).length;
  const overdue = Math.max(home?.overdue ?? 0, held("overdue").length);
  const today = Math.max(home?.today ?? 0, held("today").length);
  const upcoming = Math.max(total - overdue - today, held("upcoming").length);
  return { overdue: overdue - less("overdue"), today: today - less("today"), upcoming: upcoming - less("upcoming") };
}
