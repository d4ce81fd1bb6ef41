import { ApiError } from "@/core/apiError";
import { stateOf } from "./stateOf";

const idle = { data: undefined, error: null, fetchStatus: "idle", isLoading: false } as const;
const refused = (code: string) => ({ ...idle, error: new ApiError(403, code) });

test.each([
  ["data, when a refresh fails", { ...refused("erp_forbidden"), data: [] }, "data"],
  ["unseen, without a network", { ...idle, fetchStatus: "paused" as const }, "unseen"],
  ["loading", { ...idle, fetchStatus: "fetching" as const, isLoading: true }, "loading"],
  ["denied", refused("odoo_access_denied"), "denied"],
  ["missing", refused("not_found"), "missing"],
  ["failed", refused("internal_error"), "failed"],
  ["idle, when nothing may be asked yet", idle, "idle"],
])("a read shows as %s", (_, read, state) => {
  expect(stateOf(read)).toBe(state);
});
