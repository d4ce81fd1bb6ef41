import { act, renderHook } from "@testing-library/react-native";
import { dayOf } from "@/core/dates";
import { withTexts } from "./testing/withTexts";
import { elapsedOf, useElapsed } from "./useElapsed";

const noon = Date.parse("2026-03-12T12:00:00+01:00");

test.each([
  ["2026-03-12T11:59:01+01:00", "now", 0],
  ["2026-03-12T12:00:59+01:00", "now", 0],
  ["2026-03-12T11:59:00+01:00", "minutes", 1],
  ["2026-03-12T11:00:01+01:00", "minutes", 59],
  ["2026-03-12T11:00:00+01:00", "today", 0],
  ["2026-03-12T18:00:00+01:00", "today", 0],
  ["2026-03-11T23:59:00+01:00", "yesterday", 0],
  ["2026-03-11T00:30:00+02:00", "other", 0], // still the 10th in Kinshasa
  ["2026-03-13T12:00:00+01:00", "other", 0],
  ["2025-03-12T12:00:00+01:00", "other", 0],
])("%s is %s at noon", (instant, kind, minutes) => {
  expect(elapsedOf(Date.parse(instant), noon, dayOf)).toEqual({ kind, minutes });
});

test("the texts name the space's time, and keep up with the clock", () => {
  jest.useFakeTimers({ now: noon });
  const { result } = renderHook(() => useElapsed(), { wrapper: withTexts() });
  const texts = () => [noon, "2026-03-11T08:05:00Z", "2026-02-01T08:05:00Z", "bientôt"].map(result.current);
  expect(texts()).toEqual(["à l'instant", "hier à 09:05", "le 01/02 à 09:05", ""]);
  act(() => jest.advanceTimersByTime(5 * 60_000));
  expect(texts()[0]).toBe("il y a 5 min");
  jest.useRealTimers();
});
