import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { IntlProvider } from "use-intl";
import { ApiError } from "@/core/apiError";
import { MESSAGES } from "@/messages";
import { offlineWrite, snapshot } from "@/offline/outbox/phoneOutbox";
import { aNote } from "@/offline/outbox/testing/aPhone";
import { queryClient } from "@/offline/queryClient";
import { toastQueue } from "@/ui/toast";
import { markedDone, useActivityDone, useMarkedDone } from "./activities";

jest.mock("@/offline/outbox/phoneOutbox", () => ({
  ...jest.requireActual("@/offline/outbox/phoneOutbox"),
  offlineWrite: jest.fn(),
}));

const wrapper = ({ children }: { children: ReactNode }) => (
  <IntlProvider locale="fr" messages={MESSAGES.fr} timeZone="Africa/Kinshasa">
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  </IntlProvider>
);
const DONE_AT = 1000;

test("marks that wait in one space count there alone", () => {
  const paths = ["/erp/kivu/accueil/activites/7/done", "/erp/goma/accueil/activites/8/done", "/erp/kivu/contacts/9"];
  const items = paths.map((path) => ({ path }));
  expect([...markedDone(items, "kivu")]).toEqual([7]);
});

const waiting = aNote({ id: "w", path: "/erp/kivu/accueil/activites/7/done" });

beforeEach(() => {
  jest.spyOn(Date, "now").mockReturnValue(DONE_AT);
  snapshot.set({ pending: [], failed: [], lastSyncAt: null });
});
afterEach(() => jest.restoreAllMocks());
afterAll(() => queryClient.clear()); // its timers would keep the run alive

test.each<[string, () => unknown, boolean[]]>([
  // shown: while its answer is awaited and the list is read; after the answer; once the list was read since
  ["sent", () => ({ status: "sent", id: "w" }), [false, false, true]],
  ["refused", () => Promise.reject(new ApiError(422, "odoo_user_error", "Non.")), [false, true, true]],
  ["queued", () => ({ status: "queued", id: "w", item: waiting }), [false, false, false]],
])("an activity whose mark is %s: when a list that has it shows it", async (outcome, answer, expected) => {
  let reply = () => {};
  jest.mocked(offlineWrite).mockImplementationOnce(async () => {
    await new Promise<void>((done) => {
      reply = done;
    });
    if (outcome === "queued") snapshot.set({ pending: [waiting] });
    return (await answer()) as never;
  });
  const { result, rerender } = renderHook(
    ({ readAt }: { readAt: number }) => ({
      marked: useMarkedDone("kivu", ["home"], readAt),
      mark: useActivityDone("kivu"),
    }),
    { wrapper, initialProps: { readAt: 100 } },
  );
  const isShown = () => !result.current.marked.has(7);
  const seen: boolean[] = [];
  let marking: Promise<unknown> | undefined;
  await act(async () => {
    marking = result.current.mark({ id: 7, title: "Relancer" });
  });
  rerender({ readAt: 900 });
  seen.push(isShown());
  await act(async () => {
    reply();
    await marking;
  });
  seen.push(isShown());
  rerender({ readAt: DONE_AT + 1 });
  seen.push(isShown());
  expect(seen).toEqual(expected);
});

test("a mark that is taken at last takes the place of its refusal", async () => {
  toastQueue.set({ toasts: [] });
  jest.mocked(offlineWrite).mockRejectedValueOnce(new ApiError(422, "odoo_user_error", "Non."));
  const { result } = renderHook(() => useActivityDone("kivu"), { wrapper });
  const told = () => toastQueue.get().toasts.map(({ message }) => message);
  await act(async () => void (await result.current({ id: 8, title: "Relancer" })));
  expect(told()).toEqual(["Non."]);
  jest.mocked(offlineWrite).mockResolvedValueOnce({ status: "sent", id: "w", data: undefined });
  await act(async () => void (await result.current({ id: 8, title: "Relancer" })));
  expect(told()).toEqual(["Activité marquée faite"]);
});
