import { act, renderHook } from "@testing-library/react-native";
import { AppState } from "react-native";
import { withTexts } from "@/ui/testing/withTexts";
import { type ShownWeek, useShownWeek } from "./useShownWeek";

const SUNDAY = "2026-03-08";
const MONDAY = "2026-03-09";
const HOUR = 3_600_000;

beforeEach(() => jest.useFakeTimers({ now: new Date(`${SUNDAY}T23:30:00+01:00`) }));
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

const choose = (chosen: (week: ShownWeek) => void) => {
  const { result } = renderHook(() => useShownWeek(), { wrapper: withTexts() });
  act(() => chosen(result.current));
  return result;
};

test.each<[string, (week: ShownWeek) => void, string]>([
  ["today, as it opened", () => {}, MONDAY],
  ["this week, gone back to", ({ showCurrent }) => showCurrent(), MONDAY],
  ["a day that was chosen", ({ select }) => select("2026-03-05"), "2026-03-05"],
])("past midnight: %s", (_, chosen, expected) => {
  const week = choose(chosen);
  act(() => jest.advanceTimersByTime(HOUR));
  expect(week.current).toMatchObject({ selected: expected, today: MONDAY, isCurrent: expected === MONDAY });
});

test("in the morning the week is right at once, though the phone had stopped the timers", () => {
  const follow = jest.spyOn(AppState, "addEventListener");
  const week = choose(() => {});
  jest.setSystemTime(Date.now() + 8 * HOUR);
  act(() => follow.mock.calls.forEach(([, tell]) => tell("active")));
  expect(week.current.selected).toBe(MONDAY);
});
