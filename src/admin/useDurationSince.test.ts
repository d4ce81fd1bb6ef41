import { durationOf } from "./useDurationSince";

test("how long something has lasted", () => {
  const HOUR = 3_600_000;
  const lasted: [number, string, string][] = [
    [-5000, "seconds", "0"],
    [59_499, "seconds", "59"],
    [59_500, "minutes", "1"],
    [1.5 * HOUR, "hours", "1 30"],
    [48 * HOUR - 1000, "hours", "47 59"],
    [48 * HOUR, "days", "2"],
  ];
  for (const [milliseconds, unit, numbers] of lasted) {
    const duration = durationOf(milliseconds);
    expect([duration.unit, Object.values(duration.values).join(" ")]).toEqual([unit, numbers]);
  }
});
