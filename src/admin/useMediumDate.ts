import { useFormatter } from "use-intl";

/** An instant's day: "12 janv. 2026"; a dash without one. */
export function useMediumDate(): (instant: string | null) => string {
  const format = useFormatter();
  return (instant) => (instant ? format.dateTime(Date.parse(instant), { dateStyle: "medium" }) : "—");
}
