import { router } from "expo-router";
import { act, fireEvent, screen } from "expo-router/testing-library";
import { openRecord } from "@/erp/framework/open";
import { receiveLink } from "@/ui/testing/receiveLink";
import {
  anchorTab,
  currentTab,
  openActivity,
  openFromOutside,
  openInTab,
  openRubric,
  openTab,
  popTabToRoot,
  shell,
  topOfTab,
} from "./tabs";
import { aSpace, employee, fillIn, goBack, inside, openApp, owner } from "./testApp";

const SALES = "/erp/kivu/ventes";
const ORDER = "/erp/kivu/ventes/9"; // above the tabs

/** The app with these screens opened one after the other. */
async function openAt(...addresses: string[]) {
  const app = openApp("/", employee);
  await app.shown("/accueil");
  for (const address of addresses) {
    act(() => router.push(address as "/accueil", { withAnchor: true }));
    await app.shown(address);
  }
  return app;
}

test("a tab opens as it was left, and what lay above the tabs closes", async () => {
  const { shown } = await openAt("/discussions/notifications", SALES, ORDER);
  act(() => shell.set({ menuOpen: true }));
  act(() => openTab("chats"));
  await shown("/discussions/notifications");
  expect(shell.get().menuOpen).toBe(false);
  act(() => openTab("applis"));
  await shown(SALES);
  act(() => openTab("applis", { root: true }));
  await shown("/accueil");
});

test("menu entries don't pile up: back from any of them is the home", async () => {
  const { shown } = await openAt(SALES, "/erp/kivu/crm", ORDER);
  act(() => openRubric({ pathname: "/erp/[space]/facturation", params: { space: "kivu", filtre: "refunds" } }));
  await shown("/erp/kivu/facturation");
  act(() => openRubric("/erp/kivu/facturation/paiements"));
  await shown("/erp/kivu/facturation/paiements");
  expect(topOfTab("applis")?.name).toBe("erp/[space]/facturation/paiements");
  goBack();
  await shown("/accueil");
});

test("an address opened in a tab lies on what that tab has open", async () => {
  const { shown } = await openAt(SALES, ORDER);
  act(() => openInTab("compte", "/compte/notifications"));
  await shown("/compte/notifications");
  goBack();
  await shown("/compte");
  act(() => openTab("applis"));
  await shown(SALES);
});

test("a notification's activity takes the place of the Activities screen", async () => {
  const { shown } = await openAt("/activite/envois", SALES, ORDER);
  act(() => openActivity("/activite?space=kivu&activite=4"));
  await shown("/activite");
  expect(topOfTab("activites")).toEqual({ name: "activite", params: { space: "kivu", activite: "4" } });
  act(() => openTab("applis"));
  await shown(SALES);
});

test("a notification's record lies above the tabs, once", async () => {
  const { shown } = await openAt(SALES, ORDER);
  act(() => openFromOutside("/erp/kivu/crm/3"));
  await shown("/erp/kivu/crm/3");
  goBack();
  await shown(SALES);
});

const chat = (id: number) => `/erp/kivu/discussions/${id}` as const;
test.each([
  ["takes the place of the one in front", [chat(3)]],
  ["is gone back to where it is open", [chat(5), chat(3)]],
])("a notification's record %s, which may hold it back", async (_, open) => {
  const { shown } = await openAt(SALES, ...open);
  const abandon = fillIn("(app)/erp/[space]/discussions/[channel]");
  act(() => openFromOutside(chat(3)));
  act(() => openFromOutside(chat(5)));
  await shown(chat(3));
  act(abandon);
  await shown(chat(5));
  goBack();
  await shown(SALES);
});

test("a notification's activity asks the form beneath the scanner", async () => {
  const form = "/erp/kivu/stock/articles/nouveau";
  const { shown } = await openAt(SALES, form, "/scanner");
  const abandon = fillIn("(app)/erp/[space]/stock/articles/nouveau");
  act(() => openActivity("/activite?space=kivu&activite=4"));
  await shown(form);
  act(abandon);
  await shown("/activite");
});

test("a screen above the tabs can say where back leads", async () => {
  const { shown } = await openAt(SALES, "/erp/kivu/discussions/5");
  act(() => anchorTab("chats"));
  await shown("/erp/kivu/discussions/5");
  expect(currentTab()).toBe("chats");
  goBack();
  await shown("/discussions");
  expect(topOfTab("compte")).toBeNull(); // never shown
  act(() => popTabToRoot("compte"));
  await shown("/discussions");
});

test("another space: its tabs begin anew, but for activities and account", async () => {
  const { shown } = openApp("/", { ...owner, spaces: [aSpace("kivu"), aSpace("goma")] });
  await shown("/accueil");
  for (const address of ["/discussions/notifications", "/activite/envois", SALES] as const) {
    act(() => router.push(address, { withAnchor: true }));
    await shown(address);
  }
  act(() => shell.set({ menuOpen: true }));
  act(() => inside.workspace.setSpace("goma"));
  await shown("/accueil");
  expect(shell.get().menuOpen).toBe(false);
  expect(topOfTab("chats")?.name).toBe("discussions");
  expect(topOfTab("activites")?.name).toBe("activite/envois");
});

test("second tabs, opened over a screen above the first ones, leave these as they were", async () => {
  const { shown } = await openAt(SALES, ORDER);
  act(() => router.push("/activite/envois"));
  await shown("/activite/envois");
  expect(currentTab()).toBe("activites");
  goBack();
  await shown(ORDER);
  act(() => openTab("chats"));
  await shown("/discussions");
  expect(topOfTab("applis")?.name).toBe("erp/[space]/ventes/index");
});

test("with the menu open, the tab in front only closes it", async () => {
  const { shown } = await openAt(SALES);
  const press = (name: string) => fireEvent.press(screen.getByLabelText(name, { includeHiddenElements: true }));
  press("Menu Ventes");
  expect(shell.get().menuOpen).toBe(true);
  press("Applications");
  expect(shell.get().menuOpen).toBe(false);
  await shown(SALES);
  press("Menu Ventes");
  press("Chats");
  await shown("/discussions");
  expect(shell.get().menuOpen).toBe(false);
});

const FORM = "/erp/kivu/ventes/nouveau";
test.each<[string, () => unknown, string]>([
  ["a tab", () => openTab("chats"), SALES],
  ["a screen in a tab", () => openInTab("compte", "/compte/notifications"), SALES],
  ["an activity's notification", () => openActivity("/activite?space=kivu&activite=4"), "/activite"],
  ["a notification that lies in a tab", () => openFromOutside("/discussions"), "/discussions"],
  ["a record's notification", () => openFromOutside("/erp/kivu/crm/3"), "/erp/kivu/crm/3"],
  ["a link from outside", () => receiveLink("tembra://incidents"), "/accueil"], // an employee has no incidents
])("%s, opened over a half-filled form, leaves it in place until the person lets it go", async (_, open, next) => {
  const { shown } = await openAt(SALES, FORM);
  const abandon = fillIn("(app)/erp/[space]/ventes/nouveau");
  await act(async () => open());
  await shown(FORM);
  expect(currentTab()).toBe("applis");
  act(abandon);
  await shown(next);
});

test("a record opens once for two presses, and again later, though the phone's clock was set back", async () => {
  const { shown } = await openAt();
  const open = () => act(() => openRecord("kivu", "order", 9));
  open();
  open();
  await shown(ORDER);
  goBack();
  await shown("/accueil");

  const later = performance.now() + 1000;
  const clocks = [
    jest.spyOn(performance, "now").mockReturnValue(later),
    jest.spyOn(Date, "now").mockReturnValue(Date.now() - 600_000),
  ];
  open();
  for (const clock of clocks) clock.mockRestore();
  await shown(ORDER);
});
