import { act, render } from "@testing-library/react-native";
import { AppState, Text } from "react-native";
import { useAuth } from "@/core/auth";
import { observable } from "@/core/observable";
import { OfflineProvider } from "./OfflineProvider";
import { flushOutbox, followSession, resumeOutbox } from "./outbox/phoneOutbox";

jest.mock("@/core/auth", () => ({ useAuth: jest.fn() }));
jest.mock("@/core/pruneDamaged", () => ({ pruneDamaged: async () => {} }));
jest.mock("./outbox/phoneOutbox", () => ({
  flushOutbox: jest.fn(),
  followSession: jest.fn(),
  pruneKeptOutboxes: jest.fn(),
  resumeOutbox: jest.fn(),
}));
jest.mock("./connectivity", () => ({
  startConnectivity: jest.fn(),
  isOnline: () => mockNetwork.get().online,
  subscribeConnectivity: (listener: () => void) => mockNetwork.subscribe(listener),
}));
jest.mock("./preload/SpacePreload", () => ({ SpacePreload: () => null }));
jest.mock("./delivered", () => ({}));
jest.mock("./QueryPersistence", () => ({ QueryPersistence: ({ children }: { children: unknown }) => children }));
const mockNetwork = observable({ online: false, type: "none" });

test("the outbox wakes when the network or the person comes back, and follows who is signed in", () => {
  const listen = jest.spyOn(AppState, "addEventListener");
  const signedIn = (principalKey: string | null) =>
    jest.mocked(useAuth).mockReturnValue({ principalKey, principal: null } as never);
  const app = () => (
    <OfflineProvider>
      <Text>Accueil</Text>
    </OfflineProvider>
  );
  signedIn("ana");
  const { rerender, unmount } = render(app());
  expect(followSession).toHaveBeenLastCalledWith("ana", null);
  signedIn(null);
  rerender(app());
  expect(followSession).toHaveBeenLastCalledWith(null, null);

  act(() => mockNetwork.set({ online: true, type: "wifi" }));
  act(() => mockNetwork.set({ type: "cellular" }));
  expect(resumeOutbox).toHaveBeenCalledTimes(1);

  const change = listen.mock.calls.find(([event]) => event === "change")![1];
  change("background");
  expect(flushOutbox).not.toHaveBeenCalled();
  change("active");
  expect(flushOutbox).toHaveBeenCalledTimes(1);

  unmount();
  act(() => mockNetwork.set({ online: false }));
  act(() => mockNetwork.set({ online: true }));
  expect(resumeOutbox).toHaveBeenCalledTimes(1);
});
