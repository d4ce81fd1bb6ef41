import { type DateTimeFormatOptions, useFormatter, useLocale } from "use-intl";
import type { Locale } from "@/messages";

/** The days and hours of a space's records are Kinshasa's, wherever the phone is. */
export const SPACE_TZ = "Africa/Kinshasa";

type Instant = string | number | Date;

const DAY_MS = 86_400_000;

// Read by its parts alone: its text depends on the phone's language data.
let wallClock: Intl.DateTimeFormat | undefined; // costly to make: not at the start
const WALL_CLOCK: Intl.DateTimeFormatOptions = {
  timeZone: SPACE_TZ,
  year: "numeric",
  month: "2-digit",
  day: "2-digit",
  hour: "2-digit",
  minute: "2-digit",
  hourCycle: "h23",
};

function partsOf(instant: Instant) {
  wallClock ??= new Intl.DateTimeFormat("en-US", WALL_CLOCK);
  return Object.fromEntries(wallClock.formatToParts(new Date(instant)).map(({ type, value }) => [type, value]));
}

/** The day of an instant in the space, as YYYY-MM-DD, the form in which days travel. */
export function dayOf(instant: Instant): string {
  const { year, month, day } = partsOf(instant);
  return `${year}-${month}-${day}`;
}

export const todayIso = (): string => dayOf(Date.now());

/** The time of an instant in the space, as HH:MM. */
export function timeOf(instant: Instant): string {
  const { hour, minute } = partsOf(instant);
  return `${hour === "24" ? "00" : hour}:${minute}`; // some engines number midnight 24
}

/** A day as an instant that no time zone in use here moves to another day. */
export const noonOf = (day: string): Date => new Date(`${day}T12:00:00Z`);

export const addDays = (day: string, count: number): string =>
  new Date(noonOf(day).getTime() + count * DAY_MS).toISOString().slice(0, 10);

/** The Monday of the week that holds the day. */
export const weekStart = (day: string): string => addDays(day, -((noonOf(day).getUTCDay() + 6) % 7));

/** Seven days from the given one on. */
export const weekOf = (monday: string): string[] => Array.from({ length: 7 }, (_, index) => addDays(monday, index));

export const daysBetween = (from: string, to: string): number =>
  Math.round((noonOf(to).getTime() - noonOf(from).getTime()) / DAY_MS);

/** English readers take 01/03 for January or for March, depending on where they learnt it: there the month is a word. */
const IN_DIGITS = {
  fr: { day: "2-digit", month: "2-digit" },
  en: { day: "numeric", month: "short" },
} satisfies Record<Locale, DateTimeFormatOptions>;
const MOMENT: DateTimeFormatOptions = { day: "numeric", month: "short", hour: "2-digit", minute: "2-digit" };

/** The day itself, or the one that an instant has in the space. */
const dayIn = (value: string | number): string =>
  typeof value === "number" || value.length > 10 ? dayOf(value) : value;

/** Days and times of records in the screen's language. Without a value, an empty text. */
export function useDates() {
  const format = useFormatter();
  const inDigits = IN_DIGITS[useLocale()];
  type Value = string | number | null | undefined;
  const dayAs = (options: DateTimeFormatOptions) => (value: Value) =>
    value ? format.dateTime(noonOf(dayIn(value)), options) : "";

  const short = dayAs({ ...inDigits, year: "numeric" });
  const medium = dayAs({ day: "numeric", month: "short", year: "numeric" });
  const dayMonth = dayAs({ day: "numeric", month: "short" });
  const digits = dayAs(inDigits);
  return {
    short,
    medium,
    dayMonth,
    digits,
    weekday: dayAs({ weekday: "short", day: "numeric", month: "short" }),
    longDay: dayAs({ weekday: "long", day: "numeric", month: "long" }),
    month: dayAs({ month: "long", year: "numeric" }),
    letter: dayAs({ weekday: "narrow" }),
    full: dayAs({ weekday: "long", day: "numeric", month: "long", year: "numeric" }),
    /** For rows of a list: the year shows only when it isn't this one. */
    list: (value: Value, older = medium) =>
      value && dayIn(value).startsWith(todayIso().slice(0, 4)) ? dayMonth(value) : older(value),
    /** Day and time of an instant in running text: "26 déc., 20:44". */
    moment: (value: Value, options?: DateTimeFormatOptions) =>
      value ? format.dateTime(new Date(value), { ...MOMENT, ...options }) : "",
    /** Day, year and time of an instant, for slips. A narrow one breaks them between the two, not before "PM". */
    stamp(value: string) {
      const time = format.dateTime(new Date(value), { hour: "2-digit", minute: "2-digit" });
      return `${short(value)} ${time.replace(" ", "\u00a0")}`;
    },
    /** Day and time of an instant, for columns. */
    when: (value: Value) =>
      value
        ? format.dateTime(new Date(value), { ...inDigits, hour: "2-digit", minute: "2-digit" }).replace(",", " ·")
        : "",
  };
}
