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

test("marks that wait in one space count there alone", () => {
  const paths = ["/erp/kivu/accueil/activites/7/done", "/erp/goma/accueil/activites/8/done", "/erp/kivu/contacts/9"];
  const items = paths.map((path) => ({ path }));
  expect([...markedDone(items, "kivu")]).toEqual([7]);
});

test("an activity marked done here shows in no list that still has it", () => {
  const mark = aNote({ path: "/erp/kivu/accueil/activites/7/done" });
  const marked = () => [...renderHook(() => useMarkedDone("kivu", ["home"]), { wrapper }).result.current];
  act(() => snapshot.set({ outgoing: [], pending: [], delivered: [] }));
  expect(marked()).toEqual([]);
  for (const list of ["outgoing", "pending", "delivered"] as const) {
    act(() => snapshot.set({ outgoing: [], pending: [], delivered: [], [list]: [mark] }));
    expect(marked()).toEqual([7]);
  }
});
afterAll(() => queryClient.clear()); // its timers would keep the run alive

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
