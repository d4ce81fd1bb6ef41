import { QueryClientProvider, useQuery } from "@tanstack/react-query";
import { render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { onSignOut, sessions } from "@/core/auth/auth";
import { QueryPersistence } from "./QueryPersistence";
import { queryClient, queryStore } from "./queryClient";

jest.mock("@/core/auth/auth", () => ({ onSignOut: jest.fn(), sessions: { current: jest.fn(() => null) } }));
jest.mock("./queryStore/entryStore", () => {
  const { keyValueEntryStore } = jest.requireActual("./queryStore/entryStore");
  return { defaultEntryStore: keyValueEntryStore };
});
const [phase, signedOut] = jest.mocked(onSignOut).mock.calls[0]!;

const ask = jest.fn();
function Sales() {
  const { data = "nothing yet" } = useQuery({ queryKey: ["sales"], queryFn: ask, staleTime: 60_000 });
  return <Text>{String(data)}</Text>;
}
const app = (principalKey: string | null) => (
  <QueryClientProvider client={queryClient}>
    <QueryPersistence principalKey={principalKey}>
      <Sales />
    </QueryPersistence>
  </QueryClientProvider>
);

const clock = jest.spyOn(Date, "now");
const HALF_A_MINUTE = 31_000; // after which data just read no longer count as such

/** Starts the app a while later, and stops it once the figure shows and is stored. */
async function visit(principalKey: string, figure: string) {
  clock.mockReturnValue(Date.now() + HALF_A_MINUTE);
  ask.mockClear().mockResolvedValue(figure);
  const { unmount } = render(app(principalKey));
  const shown = (await screen.findByText(/sales/)).props.children;
  await queryStore.flush(queryClient.getQueryCache());
  unmount();
  queryClient.clear();
  return shown;
}

test("people find their own data at the next start, and only theirs, until they sign out", async () => {
  expect(await visit("ana", "12 sales")).toBe("12 sales");
  expect(await visit("ana", "13 sales")).toBe("12 sales"); // fresh enough: nothing was asked
  expect(ask).not.toHaveBeenCalled();
  expect(await visit("bob", "7 sales")).toBe("7 sales");
  expect(await visit("ana", "14 sales")).toBe("14 sales");

  expect(phase).toBe("after");
  jest.mocked(sessions.current).mockReturnValueOnce({ key: "bob" } as never); // signed in already: the data is his
  await signedOut({} as never);
  expect(await visit("ana", "15 sales")).toBe("14 sales");
  await signedOut({} as never);
  expect(await visit("ana", "16 sales")).toBe("16 sales");
});
