import { useFormatter } from "use-intl";

const FULL = { weekday: "long", day: "numeric", month: "long", year: "numeric" } as const;

/**
 * "lundi 2 mars 2026", of an instant. The home also tells one day from another by it: `dayOf` has a formatter of its own,
 * which would cost the start.
 */
export function useDayName(): (instant: number) => string {
  const format = useFormatter();
  return (instant) => format.dateTime(instant, FULL);
}
