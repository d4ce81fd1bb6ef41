import { readdirSync, readFileSync } from "node:fs";
import { renderRouter, waitFor } from "expo-router/testing-library";
import { Text } from "react-native";
import { IntlProvider } from "use-intl";
import type { AccountPrincipal, Principal, SpaceUserPrincipal } from "@/contract/mobile";
import { CurrentSpaceProvider } from "@/core/currentSpace";
import { observable } from "@/core/observable";
import { MESSAGES } from "@/messages";
import { RootNavigator } from "@/shell/RootNavigator";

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
tree._layout = () => (
  <IntlProvider locale="fr" messages={MESSAGES.fr} timeZone="Africa/Kinshasa">
    <CurrentSpaceProvider>
      <RootNavigator />
    </CurrentSpaceProvider>
  </IntlProvider>
);

test.each([
  ["/", null, "/bienvenue"],
  ["/accueil", null, "/bienvenue"],
  ["/", employee, "/accueil"],
  ["/activite", employee, "/accueil"], // a link from outside may name a few addresses only
  ["/catalogue", employee, "/catalogue"],
  ["/applications", employee, "/accueil"],
  ["/incidents", owner, "/incidents"],
  ["/incidents", employee, "/accueil"],
  ["/admin/tableau", teamMember, "/admin/tableau"],
  ["/admin/tableau", owner, "/accueil"],
])("the link %s, opened by %j, shows %s", async (address, principal, shown) => {
  if (principal) signIn(principal);
  else signOut();
  const { getPathname } = renderRouter(tree, { initialUrl: address }) as unknown as { getPathname(): string };
  await waitFor(() => expect(getPathname()).toBe(shown));
});
