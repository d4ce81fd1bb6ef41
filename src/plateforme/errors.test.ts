import { ApiError } from "@/core/apiError";
import { errorCodeOf, errorFieldOf, retryMinutesOf } from "./errors";

test("a failure gives the code that says most, the field refused, and how long to wait", () => {
  const refusal = (details: unknown) => new ApiError(422, "validation_failed", "", details);
  const all = [
    new ApiError(0, "offline"),
    new ApiError(0, "sharing_unavailable"),
    refusal([{ path: "company.name", message: "name_required" }]),
    refusal([{ path: "", reessayerDans: 90 }]),
    new TypeError("x"),
  ];
  expect(all.map((one) => [errorCodeOf(one), errorFieldOf(one), retryMinutesOf(one)])).toEqual([
    ["offline", undefined, 0],
    ["network", undefined, 0],
    ["name_required", "name", 0],
    ["validation_failed", undefined, 2],
    ["generic", undefined, 0],
  ]);
});
