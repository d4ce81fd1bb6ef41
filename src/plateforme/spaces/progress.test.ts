import type { Space } from "@/contract/spaces";
import { formatElapsed, overallProgress, stepStates } from "./progress";

test("how far a space's preparation is", () => {
  const shares: [Space["step"], Space["progress"]][] = [
    ["apps", { current: "stock", done: 2, total: 5 }],
    [null, null],
    ["access", { current: "x", done: 7, total: 5 }],
  ];
  expect(shares.map(([step, progress]) => overallProgress({ step, progress }))).toEqual([0.35, 0.04, 1]);
  expect([45, 65, 600, 3725].map(formatElapsed)).toEqual(["45 s", "1 min 05 s", "10 min 00 s", "1 h 02 min"]);
});

test("the steps of a space", () => {
  expect(stepStates("failed", "settings")).toEqual(["done", "done", "failed", "todo"]);
  expect(stepStates("provisioning", null)).toEqual(["current", "todo", "todo", "todo"]);
  expect(stepStates("active", null)).toEqual(["done", "done", "done", "done"]);
});
