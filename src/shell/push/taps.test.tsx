/*
 * Drives the app through its router and hands taps to the listeners that PushProvider gave the
 * fake push module. The tests look at the path shown, the space in use and the calls that reach
 * the mocked api. The lock and the network are observables, so a test can switch them while the
 * app runs. The route check is tested by itself at the end.
 */
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { type Href, router } from "expo-router";
import type { ComponentType, PropsWithChildren } from "react";
import type { PushListeners, PushNotice } from "@/core/device/push";
import { observable } from "@/core/observable";
import { aSpace, employee, fillIn, goBack, inside, openApp, owner, signIn } from "@/shell/navigation/testApp";
import { useDeciding } from "@/ui/deciding";
import { SheetGate } from "@/ui/SheetGate";
import { typed } from "@/ui/typed";
import { isAppRoute } from "./isAppRoute";
import { usePushLaunch } from "./pushState";

/**
 * Filled by PushProvider's mount effect, so a test can tap only after openApp.
 */
let mockListeners: PushListeners;
/**
 * Null says that no tap opened the app. A test that wants one must set it before openApp, because
 * the lookup runs on mount.
 */
const mockLaunchTap = jest.fn<Promise<PushNotice | null>, []>(async () => null);
jest.mock("@/core/device/push", () => ({
  push: {
    getToken: async () => null,
    setChannels: async () => {},
    // The wrapper looks mockLaunchTap up only when called. Jest hoists this factory above the
    // constants, so a direct reference could be read before it is set.
    launchTap: () => mockLaunchTap(),
    follow: (listeners: PushListeners) => {
      mockListeners = listeners;
      return () => {};
    },
  },
}));
jest.mock("@/core/device/kv", () => ({ kv: { get: async () => null, set: async () => {}, remove: async () => {} } }));
const mockApi = jest.fn(async (_path: string, _options?: object) => null);
jest.mock("@/core/api", () => ({
  ...jest.requireActual("@/core/api"),
  api: (path: string, options?: object) => mockApi(path, options),
}));
const mockNetwork = observable({ online: true });
jest.mock("@/offline/connectivity", () => ({
  ...jest.requireActual("@/offline/connectivity"),
  useConnectivity: () => mockNetwork.useValue((state) => state),
}));
jest.mock("@/shell/RootNavigator", () => {
  const { RootNavigator } = jest.requireActual<{ RootNavigator: ComponentType }>("@/shell/RootNavigator");
  const { PushProvider } = jest.requireActual<{ PushProvider: ComponentType<PropsWithChildren> }>("./PushProvider");
  return {
    // PushProvider reads the gate from context and must sit inside it; a value of false counts as
    // locked.
    RootNavigator: () => (
      <mockGate.SheetGate value={mockGate.state.useValue(({ isOpen }) => isOpen)}>
        <PushProvider>
          <mockLaunch.Probe />
          <RootNavigator />
        </PushProvider>
      </mockGate.SheetGate>
    ),
  };
});
const mockLaunch = {
  seen: {} as ReturnType<typeof usePushLaunch>,
  // Keeps the hook's latest result where tests can read it, since a hook can run only inside a
  // component.
  Probe() {
    mockLaunch.seen = usePushLaunch();
    return null;
  },
};

/**
 * Nothing resets this between tests, nor mockNetwork: a test that closes the gate or cuts the
 * network must restore it before it ends.
 */
const mockGate = { SheetGate, state: observable({ isOpen: true }) };

let taps = 0;
/**
 * Each notice gets its own id, because the same notice told twice must open its screen only once.
 */
const aTap = (data: Record<string, unknown>): PushNotice => ({ id: `tap ${++taps}`, data });
const tap = (notice: PushNotice) => act(async () => mockListeners.onTapped(notice));
const CHAT = { kind: "chat_message", subdomain: "kivu", route: "/erp/kivu/discussions/5", channelId: 5 };
const marked = () => mockApi.mock.calls.filter(([path]) => path === "/me/notifications/read").map(([, sent]) => sent);
beforeEach(() => mockApi.mockClear());

test("a tap opens its screen once, and marks the notification read", async () => {
  const { shown } = openApp("/", employee);
  await shown("/accueil");
  const notice = aTap({ ...CHAT, messageId: "m1" });
  await tap(notice);
  await shown("/erp/kivu/discussions/5");
  expect(marked()).toEqual([{ body: { ids: ["m1"] } }]);
  goBack();
  // The path must stay at /accueil, although this notice carries a valid route.
  await tap(notice); // told again
  await shown("/accueil");
  await tap(aTap({ kind: "activity_assigned", subdomain: "kivu", route: "/activite?space=kivu&activite=4" }));
  await shown("/activite");
});

test("beneath the lock a tap opens and marks nothing, and the conversation there rings", async () => {
  const { shown } = openApp("/", employee);
  await shown("/accueil");
  act(() => router.push(CHAT.route as Href));
  await shown(CHAT.route);
  act(() => mockGate.state.set({ isOpen: false }));
  await tap(aTap({ kind: "activity_assigned", route: "/activite?space=kivu&activite=4", messageId: "m2" }));
  await shown(CHAT.route);
  expect(marked()).toEqual([]);
  // The lock empties shownPath, so the conversation behind it doesn't count as seen, even though
  // the router is still on it.
  expect(mockListeners.isShown(CHAT)).toBe(true);
  act(() => mockGate.state.set({ isOpen: true }));
  // The tap stayed pending in pushState, and the opened gate lets the effect take it up: only now
  // is it marked read.
  await shown("/activite");
  expect(marked()).toEqual([{ body: { ids: ["m2"] } }]);
});

test("the phone is registered as soon as there is a network over an open app, never beneath the lock", async () => {
  const isRegistered = () => mockApi.mock.calls.some(([path]) => path === "/push/devices");
  mockGate.state.set({ isOpen: false });
  const { shown } = openApp("/", { ...employee, name: "Chantal" });
  await shown("/accueil");
  const next = (isOpen: boolean, online: boolean) =>
    act(async () => {
      mockGate.state.set({ isOpen });
      mockNetwork.set({ online });
    });
  // Locked and offline, open but offline, online but locked: both conditions have been met by
  // then, though not together, and that mustn't be enough.
  await next(false, false);
  await next(true, false);
  await next(false, true);
  expect(isRegistered()).toBe(false);
  await next(true, true);
  await waitFor(() => expect(isRegistered()).toBe(true));
});

test("the tap that opened the app waits for the sign-in, and for the first screen", async () => {
  mockLaunchTap.mockResolvedValueOnce(aTap(CHAT));
  const { shown } = openApp("/", null);
  await shown("/bienvenue");
  // The lookup is over, but without a sign-in the tap can't be opened and stays pending.
  await waitFor(() => expect(mockLaunch.seen).toEqual({ checked: true, pending: true }));
  await act(async () => signIn(employee));
  await shown("/erp/kivu/discussions/5");
  expect(mockLaunch.seen.pending).toBe(false);
  // The tapped screen lies above the first one, so going back leads there and not out of the app.
  goBack();
  await shown("/accueil");
});

test("a tap for another space of theirs opens there", async () => {
  const { shown } = openApp("/", { ...owner, spaces: [aSpace("kivu"), aSpace("goma")] });
  await shown("/accueil");
  act(() => router.push("/erp/kivu/ventes"));
  await shown("/erp/kivu/ventes");
  // This starts from a screen above the tabs: the route opens first, and the space changes once
  // the path has reached /erp/goma/ventes.
  await tap(aTap({ subdomain: "goma", route: "/erp/goma/ventes" }));
  await shown("/erp/goma/ventes");
  expect(inside.workspace.space?.subdomain).toBe("goma");
  await tap(aTap(CHAT));
  await shown("/erp/kivu/discussions/5");
  expect(inside.workspace.space?.subdomain).toBe("kivu");
  goBack();
  await shown("/accueil");
  const page = "/plateforme/espaces/goma"; // open to those who work in another space
  act(() => router.push(page));
  await shown(page);
  // Here the path left and the path opened are the same. The hook compares with the target first,
  // so the space changes although the path never moves.
  await tap(aTap({ subdomain: "goma", route: page }));
  await waitFor(() => expect(inside.workspace.space?.subdomain).toBe("goma"));
  await tap(aTap(CHAT));
  await shown("/erp/kivu/discussions/5");
  goBack();
  await shown("/accueil");
  // No space of theirs has this subdomain, so the route opens and the current space stays.
  await tap(aTap({ subdomain: "elsewhere", route: "/accueil/notifications" }));
  await shown("/accueil/notifications");
  expect(inside.workspace.space?.subdomain).toBe("kivu");
});

test("another space's notification over a half-filled form leaves the space too, until the form is let go", async () => {
  const { shown } = openApp("/", { ...owner, spaces: [aSpace("kivu"), aSpace("goma")] });
  await shown("/accueil");
  const form = "/erp/kivu/contacts/nouveau";
  act(() => router.push(form));
  await shown(form);
  const abandon = fillIn("(app)/erp/[space]/contacts/nouveau");
  // The tap is used up at once, but the form holds the navigation back. The space change waits in
  // leavingTo until the path becomes /activite, the route without its query.
  await tap(aTap({ kind: "activity_assigned", subdomain: "goma", route: "/activite?space=goma&activite=4" }));
  await shown(form);
  expect(inside.workspace.space?.subdomain).toBe("kivu");
  act(abandon);
  await shown("/activite");
  expect(inside.workspace.space?.subdomain).toBe("goma");
});

test("another space's notification waits while something is half typed inside the tabs", async () => {
  const { shown } = openApp("/", { ...owner, spaces: [aSpace("kivu"), aSpace("goma")] });
  await shown("/accueil");
  act(() => inside.workspace.setSpace("kivu"));
  // Stands in for an open sheet: while it is true, emptying a field doesn't end the typing.
  const sheet = renderHook(useDeciding, { initialProps: true });
  act(() => typed.set({ count: 1 }));
  // Inside the tabs a change of space would close the sheet, so the whole tap stays pending,
  // unlike over a form above the tabs.
  await tap(aTap({ kind: "activity_assigned", subdomain: "goma", route: "/activite?space=goma&activite=4" }));
  await shown("/accueil");
  expect(inside.workspace.space?.subdomain).toBe("kivu");
  // The count is 0 again, but typedOn still holds /accueil because the sheet is undecided, so the
  // tap goes on waiting.
  act(() => typed.set({ count: 0 })); // emptied, to type anew
  await shown("/accueil");
  expect(inside.workspace.space?.subdomain).toBe("kivu");
  // The end of the sheet clears typedOn; then the space changes, and after that the screen opens.
  sheet.rerender(false);
  await shown("/activite");
  expect(inside.workspace.space?.subdomain).toBe("goma");
});

test("of two notifications over a half-filled form, the last one says which space", async () => {
  const { shown } = openApp("/", { ...owner, spaces: [aSpace("kivu"), aSpace("goma")] });
  await shown("/accueil");
  act(() => inside.workspace.setSpace("kivu")); // not the one that the phone remembers
  const form = "/erp/kivu/contacts/nouveau";
  act(() => router.push(form));
  await shown(form);
  const abandon = fillIn("(app)/erp/[space]/contacts/nouveau");
  // The goma tap notes a move to that space. The kivu tap names the current one, finds no other
  // space and overwrites the note with undefined, so letting go of the form changes only the
  // screen.
  for (const subdomain of ["goma", "kivu"])
    await tap(aTap({ kind: "activity_assigned", subdomain, route: `/activite?space=${subdomain}&activite=4` }));
  act(abandon);
  await shown("/activite");
  expect(inside.workspace.space?.subdomain).toBe("kivu");
});

test("the conversation on screen rings no more, any other does", async () => {
  const { shown } = openApp("/", employee);
  await shown("/accueil");
  expect(mockListeners.isShown(CHAT)).toBe(true);
  await tap(aTap(CHAT));
  await shown("/erp/kivu/discussions/5");
  expect(mockListeners.isShown(CHAT)).toBe(false);
  expect(mockListeners.isShown({ ...CHAT, route: "/erp/kivu/discussions/6" })).toBe(true);
  // The route is the one on screen, but the kind isn't a chat message, so it still rings.
  expect(mockListeners.isShown({ ...CHAT, kind: "activity_assigned" })).toBe(true);
});

test.each([
  ["/", true],
  ["/activite?space=kivu&activite=4", true],
  ["//tembra.cd", false],
  ["/\\tembra.cd", false],
  ["/incidents/a b", false],
  ["/https://tembra.cd", false],
  ["https://tembra.cd", false],
  ["incidents", false],
  ["", false],
  [undefined, false],
])("%j names a screen of the app: %s", (value, expected) => {
  expect(isAppRoute(value)).toBe(expected);
});
