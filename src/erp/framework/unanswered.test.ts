import { WRITE_TIMEOUT_MS } from "@/core/api";
import { observable } from "@/core/observable";
import { queryClient } from "@/offline/queryClient";
import type { Turns } from "./turns";
import { releaseWhenSettled } from "./unanswered";

jest.useFakeTimers();
jest.mock("@/core/auth/auth", () => ({ sessions: { current: () => null }, onSignOut: () => undefined }));

test("a write without an answer is held until the record was read after the server was done with it", async () => {
  const sentAt = Date.now();
  const state = observable<Turns>({ busy: [], unanswered: { key: "pay", sentAt } });
  let isReadable = false;
  queryClient.setQueryData(["invoice", 7], { id: 7 });
  queryClient.setQueryDefaults(["invoice", 7], { retry: false });
  const read = jest.spyOn(queryClient, "refetchQueries").mockImplementation(
    async () =>
      void queryClient
        .getQueryCache()
        .find({ queryKey: ["invoice", 7] })!
        .setState({ status: isReadable ? "success" : "error" }),
  );
  releaseWhenSettled(state, ["invoice", 7], sentAt);

  await jest.advanceTimersByTimeAsync(WRITE_TIMEOUT_MS);
  expect(read).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(1000);
  expect(state.get().unanswered).toBeDefined(); // it couldn't be read
  isReadable = true;
  await jest.advanceTimersByTimeAsync(WRITE_TIMEOUT_MS);
  expect(state.get().unanswered).toBeUndefined();
});
