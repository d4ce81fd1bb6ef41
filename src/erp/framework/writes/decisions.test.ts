/*
 * Checks that the time a lost answer keeps its key is counted on another clock than the phone's
 * date.
 */
import { ApiError } from "@/core/apiError";
import { decisions } from "./decisions";

afterEach(() => jest.useRealTimers());

test("the phone's clock, set right while an answer is lost, doesn't end a key: the space may still be at it", async () => {
  jest.useFakeTimers();
  const decision = { request: "pay", verb: "pay", makes: true as const, takes: 75_000 };
  const sending = await decisions.begin('["invoice"]', decision, () => false);
  sending.keys.keyFor();
  jest.setSystemTime(Date.now() + 600_000);
  sending.keys.settle("", new ApiError(0, "network"));
  sending.over();
  const isKept = async (later: number) => {
    await jest.advanceTimersByTimeAsync(later);
    return !!decisions.state.get().bySubject['["invoice"]'];
  };
  // The jump of ten minutes alone would outlast the 75 s; counted steadily, 70 s keep the key and
  // 80 s end it.
  expect([await isKept(70_000), await isKept(10_000)]).toEqual([true, false]);
});
