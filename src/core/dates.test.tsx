import { renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { IntlProvider } from "use-intl";
import { addDays, dayOf, daysBetween, SPACE_TZ, timeOf, todayIso, useDates, weekStart } from "@/core/dates";

const inLocale =
  (locale: "fr" | "en") =>
  ({ children }: { children: ReactNode }) => (
    <IntlProvider locale={locale} timeZone={SPACE_TZ}>
      {children}
    </IntlProvider>
  );

afterEach(() => jest.useRealTimers());

test.each([
  ["2024-03-05T22:59:00Z", "2024-03-05", "23:59"],
  ["2024-03-05T23:30:00Z", "2024-03-06", "00:30"],
  ["2023-12-31T23:00:00Z", "2024-01-01", "00:00"],
  ["2024-03-06T00:30:00+02:00", "2024-03-05", "23:30"], // half past midnight in Lubumbashi
])("%s falls on %s at %s in the space", (instant, day, time) => {
  expect([dayOf(instant), timeOf(instant)]).toEqual([day, time]);
  jest.useFakeTimers({ now: new Date(instant) });
  expect(todayIso()).toBe(day);
});

test("days are counted on the calendar", () => {
  expect(addDays("2024-02-28", 1)).toBe("2024-02-29");
  expect(addDays("2024-03-01", -1)).toBe("2024-02-29");
  expect(addDays("2023-12-31", 1)).toBe("2024-01-01");
  expect(["2024-03-10", "2024-03-04"].map(weekStart)).toEqual(["2024-03-04", "2024-03-04"]);
  expect(daysBetween("2024-03-01", "2024-03-31")).toBe(30);
  expect(daysBetween("2024-03-31", "2024-03-01")).toBe(-30);
});

test("a record's days and times read as the space has them", () => {
  jest.useFakeTimers({ now: new Date("2024-12-31T23:30:00Z") });
  const dates = renderHook(useDates, { wrapper: inLocale("fr") }).result.current;
  expect(dates.short("2024-03-05")).toBe("05/03/2024");
  expect(dates.short("2024-03-05T23:30:00Z")).toBe("06/03/2024");
  expect(dates.when("2024-03-05T23:30:00Z")).toBe("06/03 00:30");
  expect(dates.moment("2024-03-05T23:30:00Z")).toBe("6 mars, 00:30");
  expect(["2025-01-01", "2024-12-31T23:00:00Z", "2024-12-31"].map((day) => dates.list(day))).toEqual([
    "1 janv.",
    "1 janv.",
    "31 déc. 2024",
  ]);
  expect(dates.stamp("2024-03-05T23:30:00Z")).toBe("06/03/2024 00:30");
  expect([dates.short(null), dates.list(undefined), dates.short(""), dates.when(null)]).toEqual(["", "", "", ""]);
});

test("in English the month is a word: no day passes for another one's month", () => {
  const { short, digits, when, stamp } = renderHook(useDates, { wrapper: inLocale("en") }).result.current;
  const instant = "2027-01-03T13:05:00Z";
  expect([short("2027-01-03"), digits(instant), when(instant), stamp(instant)]).toEqual([
    "Jan 3, 2027",
    "Jan 3",
    "Jan 3 · 02:05 PM",
    "Jan 3, 2027 02:05\u00a0PM",
  ]);
});
