import { type Href, router } from "expo-router";
import { act, screen } from "expo-router/testing-library";
import { PUSH_ROUTES } from "@/contract/push";
import { CREATIONS } from "@/shell/create/creations";
import { ERP_DOMAINS } from "@/shell/domains/manifests";
import { receiveLink } from "@/ui/testing/receiveLink";
import { openLink } from "./links";
import { aSpace, employee, goBack, inside, openApp, owner, presentation, routes, signIn, signOut } from "./testApp";

const teamMember = { ...owner, isTeam: true };
const INCIDENT = "0a1b2c3d-1111-2222-3333-444455556666";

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
  await openApp(address, PEOPLE[who]).shown(path);
});

test("a link to an incident waits for the sign-in, and has the tabs beneath it", async () => {
  const { shown } = openApp(`/incidents/${INCIDENT}`, null);
  await shown("/bienvenue");
  act(() => signIn(owner));
  await shown(`/incidents/${INCIDENT}`);
  goBack();
  await shown("/accueil");
});

test("whoever is new on the phone sees the presentation first, unless a link brought them", async () => {
  presentation.set({ show: true });
  const { shown } = openApp("/", owner);
  await shown("/presentation");
  act(signOut);
  await shown("/bienvenue");
  await receiveLink(`tembra://incidents/${INCIDENT}`);
  act(() => signIn(owner));
  await shown(`/incidents/${INCIDENT}`);
  presentation.set({ show: false });
});

test("a link that comes while the app runs leaves one set of tabs", async () => {
  const { shown } = openApp("/", owner);
  await shown("/accueil");
  act(() => router.push("/erp/kivu/ventes/9"));
  await receiveLink(`tembra://incidents/${INCIDENT}`);
  await shown(`/incidents/${INCIDENT}`);
  goBack();
  await shown("/accueil");
  expect(router.canGoBack()).toBe(false);
});

test("whoever is signed out inside the app meets the welcome screen, with nothing beneath", async () => {
  const { shown } = openApp("/", employee);
  await shown("/accueil");
  act(() => router.push("/erp/kivu/ventes/9"));
  await shown("/erp/kivu/ventes/9");
  act(signOut);
  await shown("/bienvenue");
  expect(router.canGoBack()).toBe(false);
});

test("a space's discussions are the Chats tab, with that space chosen", async () => {
  const { shown } = openApp("/", { ...owner, spaces: [aSpace("kivu"), aSpace("goma")] });
  await shown("/accueil");
  act(() => openLink("/erp/goma/discussions"));
  await shown("/discussions");
  expect(inside.workspace.space?.subdomain).toBe("goma");
});

test.each([
  ["/ui-demo", "/accueil"],
  ["/erp/kivu/caisse/7/commande/9", "(app)/erp/[space]/caisse/[config]/commande/[order]"],
  ["/erp/kivu/accueil/tableau/stock", "(app)/(tabs)/(applis)/erp/[space]/accueil/tableau/[app]"],
  ["/erp/..%2Fadmin%2Fspaces%2F7%2Fsuspend%23/contacts/nouveau", "Lien introuvable"],
  ["/erp/kivu%2F..%2F..%2Fadmin/ventes", "Lien introuvable"],
  ["/erp/%2e%2e%2fadmin/accueil/tableaux", "Lien introuvable"],
  ["/erp/kivu%3Fx=/caisse/7/vente", "Lien introuvable"],
  ["/erp/Kivu/discussions/5", "Lien introuvable"],
  ["/erp/kivu/accueil/tableau/%252e%252e", "N'existe plus"],
  ["/raccordement/%252e%252e", "Lien introuvable"],
  ["/erp/kivu/caisse/7%2F..%2F8/vente", "N'existe plus"],
  ["/erp/kivu/caisse/7/commande/0", "N'existe plus"],
  ["/erp/kivu/contacts/9%2Farchive", "N'existe plus"],
])("the address %s shows %s", async (address, sight) => {
  const { shown } = openApp("/", employee);
  await shown("/accueil");
  act(() => router.push(address as Href));
  if (sight.startsWith("/")) await shown(sight);
  else expect(screen.getByText(sight)).toBeTruthy();
});

/** The route whose screen an address opens. */
function routeOf(address: string): string {
  const names: string[] = [];
  let state = inside.linking?.getStateFromPath?.(address, inside.linking.config);
  while (state) {
    const { name, state: inner } = state.routes.at(-1)!;
    names.push(name);
    state = inner;
  }
  return names.slice(1).join("/"); // the first is the root layout
}
const patternOf = (route: string) => `/${route.replace(/\([\w-]+\)\/|\/?index$/g, "")}`;

test("every address opens its own screen", async () => {
  await openApp("/", employee).shown("/accueil");
  const screens = routes.filter((route) => !/(^|\/)(_layout|\+[\w-]+)$/.test(route));
  expect(screens).toHaveLength(150);
  expect(screens.map((route) => routeOf(patternOf(route).replace(/\[\w+\]/g, "7")))).toEqual(screens);
});

test("menus, tiles, creations and notifications lead to screens that are there", async () => {
  await openApp("/", employee).shown("/accueil");
  const named = [
    ...ERP_DOMAINS.flatMap(({ route, appRoutes, menu }) => [
      route,
      ...Object.values(appRoutes),
      ...menu.flatMap(({ entries }) => entries.map((entry) => entry.route)),
    ]),
    ...CREATIONS.map(({ path }) => `/erp/[space]/${path.split("?")[0]}`),
  ];
  expect(named.map((route) => patternOf(routeOf(route.replace("[space]", "kivu"))))).toEqual(named);
  const told = Object.values(PUSH_ROUTES).map((route) => route("7" as never, 7));
  expect(told.filter((address) => /^$|not-found/.test(routeOf(address)))).toEqual([]);
});
