import { act, renderHook } from "@testing-library/react-native";
import { snapshot } from "@/offline/outbox/phoneOutbox";
import { aNote } from "@/offline/outbox/testing/aPhone";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { useUntilRead } from "./useWaiting";

const first = aNote({ id: "1" });
const second = aNote({ id: "2" });

test.each([
  ["sent at 200, last read at 100", { lastSyncAt: 200 }, 100, ["1", "2"]],
  ["sent at 200, read meanwhile at 150", { lastSyncAt: 200 }, 150, ["1", "2"]],
  ["sent at 200, read again at 300", { lastSyncAt: 200 }, 300, ["2"]],
  ["refused", { failed: [first] }, 100, ["2"]],
])("a write that was %s: what still shows", (_, change, readAt, expected) => {
  snapshot.set({ pending: [first, second], failed: [], lastSyncAt: null });
  const { result, rerender } = renderHook(({ at }: { at: number }) => useUntilRead(useOutbox().items, at), {
    initialProps: { at: 100 },
  });
  const shown = () => result.current.map(({ id }) => id);
  expect(shown()).toEqual(["1", "2"]);
  act(() => snapshot.set({ pending: [second], ...change }));
  rerender({ at: readAt });
  expect(shown()).toEqual(expected);
});
