import type { TeamAbsence } from "@/contract/conges";
import { awayOn, neighbourOf, periodOf } from "./calendarPeriods";

test.each([
  ["week", "2025-03-09", "2025-03-03", "2025-03-09", "2025-03-10"], // a Sunday
  ["week", "2025-01-01", "2024-12-30", "2025-01-05", "2025-01-06"],
  ["month", "2025-01-31", "2025-01-01", "2025-01-31", "2025-02-01"],
  ["month", "2024-02-10", "2024-02-01", "2024-02-29", "2024-03-01"],
  ["month", "2025-12-31", "2025-12-01", "2025-12-31", "2026-01-01"],
] as const)("the %s of %s", (view, day, start, end, next) => {
  expect(periodOf(view, day)).toEqual({ start, end });
  expect(neighbourOf(view, day, 1)).toBe(next);
  expect(neighbourOf(view, next, -1)).toBe(start);
});

test("somebody with two absences on a day is away once", () => {
  const away = (id: number, dateFrom: string, dateTo: string) =>
    ({ employee: { id }, dateFrom, dateTo }) as TeamAbsence;
  const absences = [
    away(1, "2025-03-03", "2025-03-05"),
    away(1, "2025-03-05", "2025-03-05"),
    away(2, "2025-03-06", "2025-03-06"),
  ];
  expect([awayOn(absences, "2025-03-05"), awayOn(absences, "2025-03-07")]).toEqual([1, 0]);
});
