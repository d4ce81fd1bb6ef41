import { notifyManager, QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { ApiError } from "@/core/apiError";
import { offlineWrite } from "./phoneOutbox";
import { aNote } from "./testing/aPhone";
import { useOfflineMutation } from "./useOfflineMutation";

const mockSession = { current: { key: "ana" } };
jest.mock("@/core/auth/auth", () => ({ sessions: { current: () => mockSession.current } }));
jest.mock("./phoneOutbox", () => ({ offlineWrite: jest.fn(), whenOver: jest.fn(), IntentKeys: class {} }));

notifyManager.setScheduler((tell) => tell());

test.each([
  ["queued", { status: "queued", id: "1", item: aNote() }, "shown", ["queued"]],
  ["saved", { status: "saved", id: "1" }, "applied", ["read again", "saved"]],
  ["sent", { status: "sent", id: "1", data: 7 }, "applied", ["read again", "sent 7"]],
  ["refused", new ApiError(422, "validation_failed"), "taken back", []],
  ["sent once somebody else is signed in", { status: "sent", id: "1", data: 7 }, "shown", []],
  ["refused once somebody else is signed in", new ApiError(422, "validation_failed"), "shown", []],
] as const)("a write that is %s", async (name, outcome, change, told) => {
  const heard: string[] = [];
  let shown = "";
  const client = new QueryClient({ defaultOptions: { mutations: { gcTime: Number.POSITIVE_INFINITY } } });
  jest.spyOn(client, "invalidateQueries").mockImplementation(async () => void heard.push("read again"));
  const write = jest.mocked(offlineWrite);
  write.mockImplementationOnce(async () => {
    if (name.includes("somebody else")) mockSession.current = { key: "bob" };
    if (outcome instanceof Error) throw outcome;
    return outcome as never;
  });

  const { result } = renderHook(
    () =>
      useOfflineMutation<{ id: number; text: string }, number>({
        method: "PATCH",
        path: ({ id }) => `/notes/${id}`,
        body: ({ text }: { text: string }) => ({ text }),
        label: ({ text }) => `Note ${text}`,
        invalidate: [["notes"]],
        optimistic() {
          shown = "shown";
          return (isApplied) => {
            shown = isApplied ? "applied" : "taken back";
          };
        },
        onQueued: () => heard.push("queued"),
        onSaved: () => heard.push("saved"),
        onSent: (answer) => heard.push(`sent ${answer}`),
      }),
    {
      wrapper: ({ children }: { children: ReactNode }) => (
        <QueryClientProvider client={client}>{children}</QueryClientProvider>
      ),
    },
  );
  await act(() => result.current.mutateAsync({ id: 3, text: "a" }).catch(() => undefined));
  expect(write.mock.lastCall).toMatchObject([
    { method: "PATCH", path: "/notes/3", body: { text: "a" } },
    { label: "Note a", invalidate: [["notes"]] },
  ]);
  expect([shown, heard]).toEqual([change, told]);
});
