import { dayShown } from "./dayShown";

test.each([
  ["2026-05-03", "2026-05-03"],
  ["2026-05-04", "2026-05-04"],
  ["2026-05-05", "2026-05-04"], // tomorrow
  ["2026-02-30", "2026-05-04"],
  ["hier", "2026-05-04"],
  [undefined, "2026-05-04"],
  [["2026-05-03"], "2026-05-04"],
])("an address that asks for %s shows %s", (given, shown) => {
  expect(dayShown(given, "2026-05-04")).toBe(shown);
});
