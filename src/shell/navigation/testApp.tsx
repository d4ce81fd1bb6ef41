// For tests of moving about: the app's real routes and layouts, each screen being its own route's name.
import { readdirSync, readFileSync } from "node:fs";
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { router, useNavigation } from "expo-router";
import { LinkingContext, type NavigationAction } from "expo-router/react-navigation";
import { act, renderRouter, waitFor } from "expo-router/testing-library";
import { type ComponentProps, use, useEffect } from "react";
import { Text } from "react-native";
import { IntlProvider } from "use-intl";
import type { AccountPrincipal, Principal, SpaceSummary } from "@/contract/mobile";
import { type CurrentSpace, CurrentSpaceProvider, useCurrentSpace } from "@/core/currentSpace";
import { observable } from "@/core/observable";
import { MESSAGES } from "@/messages";
import { RootNavigator } from "@/shell/RootNavigator";

const mockAuth = observable({
  status: "signedOut",
  principal: null as Principal | null,
  principalKey: null as string | null,
});
jest.mock("@/core/auth/AuthProvider", () => ({ useAuth: () => mockAuth.useValue((state) => state) }));

/** Who is new on this phone is shown the presentation first. */
export const presentation = observable({ ready: true, show: false });
const mockPresentation = presentation;
jest.mock("@/plateforme/presentation/gate", () => ({
  useOnboardingGate: () => mockPresentation.useValue((state) => state),
}));

export const aSpace = (subdomain: string) => ({ subdomain, companyName: subdomain, status: "active" }) as SpaceSummary;
export const employee: Principal = { kind: "space_user", name: "Aline", login: "aline", space: aSpace("kivu") };
export const owner = {
  kind: "account",
  name: "Bea",
  isTeam: false,
  spaces: [aSpace("kivu")],
} as unknown as AccountPrincipal;

export const signIn = (principal: Principal) =>
  mockAuth.set({ status: "signedIn", principal, principalKey: principal.name });
export const signOut = () => mockAuth.set({ status: "signedOut", principal: null, principalKey: null });
export const goBack = () => act(() => router.back());

const files = readdirSync("src/app", { recursive: true, encoding: "utf8" }).filter((file) => /\.tsx?$/.test(file));
const leadsOn = (file: string) =>
  /shell\/(layouts|navigation|Index)|core\/links|Redirect/.test(readFileSync(`src/app/${file}`, "utf8"));
export const routes = files.map((file) => file.replace(/\.tsx?$/, ""));
const tree = Object.fromEntries(
  files.map((file, index) => {
    const route = routes[index]!;
    return [route, leadsOn(file) ? jest.requireActual(`@/app/${route}`) : () => <Leaf route={route} />];
  }),
);
let halfFilled = ""; // a route
let abandon = () => {};
/** Something is typed in the screen of a route: from now on it stays. Gives what lets it go, where it was to go. */
export function fillIn(route: string): () => void {
  halfFilled = route;
  return () => abandon();
}
function Leaf({ route }: { route: string }) {
  const navigation = useNavigation();
  const stay = (event: { preventDefault(): void; data: { action: NavigationAction } }) => {
    if (route !== halfFilled) return;
    event.preventDefault();
    abandon = () => {
      halfFilled = "";
      navigation.dispatch(event.data.action);
    };
  };
  useEffect(() => navigation.addListener("beforeRemove", stay));
  return <Text>{route}</Text>;
}

/** Asks nothing: a test puts the answers in. */
export const silent = new QueryClient({ defaultOptions: { queries: { enabled: false } } });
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

/** What the app's own contexts hold. */
export const inside = {} as {
  linking: ComponentProps<typeof LinkingContext>["value"]["options"];
  workspace: Pick<CurrentSpace, "space" | "setSpace">;
};
const Probe = () => {
  Object.assign(inside, { linking: use(LinkingContext).options, workspace: useCurrentSpace() });
  return null;
};

/** Opens the app at an address. `shown` waits until another one is open. */
export function openApp(address: string, principal: Principal | null) {
  if (principal) signIn(principal);
  else signOut();
  const { getPathname } = renderRouter(tree, { initialUrl: address }) as unknown as { getPathname(): string };
  return { shown: (path: string) => waitFor(() => expect(getPathname()).toBe(path)) };
}
