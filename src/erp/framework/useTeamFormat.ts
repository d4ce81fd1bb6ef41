import { useTranslations } from "use-intl";
import { useDates } from "@/core/dates";
import { useQuantity } from "./useQuantity";

/** Periods and durations, as all screens about people's time write them. */
export function useTeamFormat() {
  const t = useTranslations("erp.employes.shared");
  const { weekday } = useDates();
  const quantity = useQuantity();
  return {
    /** Of two days, both included. */
    range: (from: string, to: string) =>
      from === to ? weekday(from) : t("range", { from: weekday(from), to: weekday(to) }),
    days: (count: number) => t("days", { count, n: quantity(count) }),
    hoursLong: (count: number) => t("hoursLong", { count, n: quantity(count) }),
    /** Decimal hours as on a clock: 7.5 is "7 h 30". */
    hours(value: number) {
      const minutes = Math.round(value * 60);
      const [h, m] = [Math.floor(minutes / 60), minutes % 60];
      return m ? t("hm", { h, m: String(m).padStart(2, "0") }) : t("h", { h });
    },
  };
}
