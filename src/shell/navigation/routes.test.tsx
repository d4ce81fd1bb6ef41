import { readdirSync, readFileSync } from "node:fs";
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { router } from "expo-router";
import { LinkingContext } from "expo-router/react-navigation";
import { act, renderRouter, waitFor } from "expo-router/testing-library";
import { type ComponentProps, use } from "react";
import { Text } from "react-native";
import { IntlProvider } from "use-intl";
import type { AccountPrincipal, Principal, SpaceUserPrincipal } from "@/contract/mobile";
import { CurrentSpaceProvider, useCurrentSpace } from "@/core/currentSpace";
import { observable } from "@/core/observable";
import { MESSAGES } from "@/messages";
import { RootNavigator } from "@/shell/RootNavigator";
import { openLink } from "./links";

const mockAuth = observable({
  status: "signedOut",
  principal: null as Principal | null,
  principalKey: null as string | null,
});
jest.mock("@/core/auth/AuthProvider", () => ({ useAuth: () => mockAuth.useValue((state) => state) }));

let mockLink = (_link: { url: string }) => {};
jest.mock("expo-linking", () => ({
  ...jest.requireActual("expo-linking"),
  addEventListener: (_type: string, listener: typeof mockLink) => {
    mockLink = listener;
    return { remove() {} };
  },
}));

const space = { subdomain: "kivu", companyName: "Kivu", status: "active" } as SpaceUserPrincipal["space"];
const employee: Principal = { kind: "space_user", name: "Aline", login: "aline", space };
const owner = { kind: "account", name: "Bea", isTeam: false, spaces: [space] } as unknown as AccountPrincipal;
const teamMember = { ...owner, isTeam: true };

const INCIDENT = "0a1b2c3d-1111-2222-3333-444455556666";

const signIn = (principal: Principal) => mockAuth.set({ status: "signedIn", principal, principalKey: principal.name });
const signOut = () => mockAuth.set({ status: "signedOut", principal: null, principalKey: null });

// The real tree with its real layouts and redirects; every other screen is its own route's name.
const files = readdirSync("src/app", { recursive: true, encoding: "utf8" }).filter((file) => /\.tsx?$/.test(file));
const leadsOn = (file: string) =>
  /shell\/(layouts|navigation|Index)|core\/links/.test(readFileSync(`src/app/${file}`, "utf8"));
const routes = files.map((file) => ({ route: file.replace(/\.tsx?$/, ""), isScreen: !leadsOn(file) }));
const tree = Object.fromEntries(
  routes.map(({ route, isScreen }) => [
    route,
    isScreen ? () => <Text>{route}</Text> : jest.requireActual(`@/app/${route}`),
  ]),
);
const silent = new QueryClient({ defaultOptions: { queries: { enabled: false } } });
tree._layout = () => (
  <QueryClientProvider client={silent}>
    <IntlProvider locale="fr" messages={MESSAGES.fr} timeZone="Africa/Kinshasa">
      <CurrentSpaceProvider>
        <Probe />
        <RootNavigator />
      </CurrentSpaceProvider>
    </IntlProvider>
  </QueryClientProvider>
);

let linking: ComponentProps<typeof LinkingContext>["value"]["options"];
let spaceShown: string | undefined;
const Probe = () => {
  linking = use(LinkingContext).options;
  spaceShown = useCurrentSpace().space?.subdomain;
  return null;
};

/** Opens the app at an address. `shown` waits until another one is open. */
function open(address: string, principal: Principal | null) {
  if (principal) signIn(principal);
  else signOut();
  const { getPathname } = renderRouter(tree, { initialUrl: address }) as unknown as { getPathname(): string };
  return { shown: (path: string) => waitFor(() => expect(getPathname()).toBe(path)) };
}
const goBack = () => act(() => router.back());

const PEOPLE = { nobody: null, "an employee": employee, "an owner": owner, "a team member": teamMember };
test.each<[string, keyof typeof PEOPLE, string]>([
  ["/", "nobody", "/bienvenue"],
  ["/accueil", "nobody", "/bienvenue"],
  ["/", "an employee", "/accueil"],
  ["/activite", "an employee", "/accueil"], // a link from outside may name a few addresses only
  ["/catalogue", "an employee", "/catalogue"],
  ["/applications", "an employee", "/accueil"],
  ["/incidents", "an owner", "/incidents"],
  ["/incidents", "an employee", "/accueil"],
  ["/admin/tableau", "a team member", "/admin/tableau"],
  ["/admin/tableau", "an owner", "/accueil"],
])("the link %s, opened by %s, shows %s", async (address, who, path) => {
  await open(address, PEOPLE[who]).shown(path);
});

test("a link to an incident waits for the sign-in, and has the tabs beneath it", async () => {
  const { shown } = open(`/incidents/${INCIDENT}`, null);
  await shown("/bienvenue");
  act(() => signIn(owner));
  await shown(`/incidents/${INCIDENT}`);
  goBack();
  await shown("/accueil");
});

test("a link that comes while the app runs leaves one set of tabs", async () => {
  const { shown } = open("/", owner);
  await shown("/accueil");
  act(() => router.push("/erp/kivu/ventes/9"));
  await act(async () => mockLink({ url: `tembra://incidents/${INCIDENT}` }));
  await shown(`/incidents/${INCIDENT}`);
  goBack();
  await shown("/accueil");
  expect(router.canGoBack()).toBe(false);
});

test("whoever is signed out inside the app meets the welcome screen, with nothing beneath", async () => {
  const { shown } = open("/", employee);
  await shown("/accueil");
  act(() => router.push("/erp/kivu/ventes/9"));
  await shown("/erp/kivu/ventes/9");
  act(signOut);
  await shown("/bienvenue");
  expect(router.canGoBack()).toBe(false);
});

test("a space's discussions are the Chats tab, with that space chosen", async () => {
  const { shown } = open("/", { ...owner, spaces: [space, { ...space, subdomain: "goma" }] });
  await shown("/accueil");
  act(() => openLink("/erp/goma/discussions"));
  await shown("/discussions");
  expect(spaceShown).toBe("goma");
});

test("every address opens its own screen", async () => {
  await open("/", employee).shown("/accueil");
  const screens = routes.map(({ route }) => route).filter((route) => !/(^|\/)(_layout|\+[\w-]+)$/.test(route));
  const leafOf = (address: string) => {
    const names: string[] = [];
    let state = linking?.getStateFromPath?.(address, linking.config);
    while (state) {
      const { name, state: inner } = state.routes.at(-1)!;
      names.push(name);
      state = inner;
    }
    return names.slice(1).join("/"); // the first is the root layout
  };
  const addressOf = (route: string) => `/${route.replace(/\([\w-]+\)\/|\/?index$/g, "").replace(/\[\w+\]/g, "7")}`;
  expect(screens).toHaveLength(150);
  expect(screens.map((route) => leafOf(addressOf(route)))).toEqual(screens);
});
