import { useFormatter } from "use-intl";
import { useDates } from "@/core/dates";
import { useClock } from "@/ui/useNow";

const MINUTE = 60_000; // milliseconds
const phoneDay = () => new Date().toDateString(); // for whoever holds the phone

/** When something happened, as short as can be: today's has no date. */
export function useDayTime() {
  const format = useFormatter();
  const { digits } = useDates();
  const today = useClock(phoneDay, MINUTE);
  return (instant: string | null | undefined): { time: string; date: string | null } => {
    if (!instant) return { time: "", date: null };
    const at = new Date(instant);
    const isToday = at.toDateString() === today;
    return {
      time: format.dateTime(at, { hour: "2-digit", minute: "2-digit" }),
      date: isToday ? null : digits(instant),
    };
  };
}
