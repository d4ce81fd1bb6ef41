import { useFormatter, useTranslations } from "use-intl";
import { dayOf, useDates } from "@/core/dates";
import { useNow } from "./useNow";

const MINUTE = 60_000; // milliseconds
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

type Elapsed = { kind: "now" | "minutes" | "today" | "yesterday" | "other"; minutes: number };

/** How long ago something was, as people say it. `nameDay` tells the calendar day of an instant. */
export function elapsedOf(at: number, now: number, nameDay: (instant: number) => string): Elapsed {
  const past = now - at;
  if (Math.abs(past) < MINUTE) return { kind: "now", minutes: 0 };
  if (past > 0 && past < HOUR) return { kind: "minutes", minutes: Math.floor(past / MINUTE) };
  const day = nameDay(at);
  const kind = day === nameDay(now) ? "today" : day === nameDay(now - DAY) ? "yesterday" : "other";
  return { kind, minutes: 0 };
}

/** "il y a 5 min", or with "since" "depuis 5 min", kept current. An instant that can't be read gives an empty text. */
export function useElapsed(key: "ago" | "since" = "ago") {
  const t = useTranslations("app.ui.time");
  const format = useFormatter();
  const { digits } = useDates();
  const now = useNow(MINUTE);
  return (instant: number | string): string => {
    const at = typeof instant === "number" ? instant : Date.parse(instant);
    if (!Number.isFinite(at)) return "";
    const { kind, minutes } = elapsedOf(at, now, dayOf);
    return t(key, {
      kind,
      n: String(minutes),
      time: format.dateTime(at, { hour: "2-digit", minute: "2-digit" }),
      date: digits(at),
    });
  };
}
