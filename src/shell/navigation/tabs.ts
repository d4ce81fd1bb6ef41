import { type Href, router } from "expo-router";
import type { BottomTabBarProps } from "expo-router/js-tabs";
import { type NavigationState, StackActions, TabActions } from "expo-router/react-navigation";
import { createRef } from "react";
import type { View } from "react-native";
import { observable } from "@/core/observable";
import { backTo, openIn, openLink, stackAround, startAt, tabOfAddress } from "./links";

export type TabKey = keyof typeof TAB_ROUTES;

export const TAB_ROUTES = {
  applis: "(applis)",
  chats: "(chats)",
  activites: "(activites)",
  compte: "(compte)",
} as const;

export const TAB_HREFS = {
  applis: "/accueil",
  chats: "/discussions",
  activites: "/activite",
  compte: "/compte",
} as const satisfies Record<TabKey, Href>;

export type TabsNavigation = Pick<BottomTabBarProps, "state" | "navigation">;
/** What a screen offers to create. `network`: "queue" works offline too. */
export type CreateAction = { label: string; network: "queue" | "required"; onPress: () => void };

type TabOptions = { root?: boolean }; // root: closes what the tab has open

/** What the tabs, the menu and the functions below know of each other. Kept for the run of the app only. */
export const shell = observable({
  menuOpen: false,
  barHeight: 0, // of the tab bar, measured
  tabsNav: null as TabsNavigation | null, // as last drawn; null: no tabs are open
  createAction: null as CreateAction | null, // what the floating button makes
});

const standingTabs = new Map<TabsNavigation["navigation"], TabsNavigation>(); // in the order in which they opened

/** The tabs' bar tells how they stand; null: they close. A screen above the tabs may have opened second ones over itself. */
export function setTabs(navigation: TabsNavigation["navigation"], state: TabsNavigation["state"] | null): void {
  if (state) standingTabs.set(navigation, { navigation, state });
  else standingTabs.delete(navigation);
  shell.set({ tabsNav: [...standingTabs.values()].at(-1) ?? null, ...(!state && { menuOpen: false }) });
}

/** The Menu button's view: the menu gives the screen reader back to it. */
export const menuButtonRef = createRef<View>();

export function tabOfRoute(name: string): TabKey | null {
  const keys = Object.keys(TAB_ROUTES) as TabKey[];
  return keys.find((key) => TAB_ROUTES[key] === name) ?? null;
}

// A component that follows the tabs gives them as it read them from the store.
export function currentTab(tabs: TabsNavigation | null = shell.get().tabsNav): TabKey | null {
  const state = tabs?.state;
  return tabOfRoute(state?.routes[state.index]?.name ?? "");
}

export type TopScreen = { name: string; params: Record<string, unknown> };
/** The screen on top of a tab's stack; null for a tab that has not been shown. */
export function topOfTab(tab: TabKey, tabs: TabsNavigation | null = shell.get().tabsNav): TopScreen | null {
  const stack = stackOf(tab, tabs);
  const top = stack?.routes.at(stack.index ?? -1);
  return top ? { name: top.name, params: { ...top.params } } : null;
}

export function popTabToRoot(tab: TabKey): void {
  const { tabsNav } = shell.get();
  const stack = openIn(tabsNav?.state.routes.find(({ name }) => name === TAB_ROUTES[tab])?.key ?? "");
  if (stack?.index) tabsNav?.navigation.dispatch({ ...StackActions.popToTop(), target: stack.key });
}

/** Shows a tab as it was left, or at its first screen. */
export function openTab(tab: TabKey, { root = false }: TabOptions = {}): void {
  if (reachTabs(TAB_HREFS[tab])) focus(tab, root);
}

/** Opens an address on top of what a tab has open. */
export function openInTab(tab: TabKey, href: Href, { root = false }: TabOptions = {}): void {
  if (!reachTabs(href)) return;
  if (root) popTabToRoot(tab);
  if (currentTab() !== tab) focus(tab);
  router.push(href);
}

/** An entry of the menu: always right above the first screen of the Apps tab. */
export const openRubric = (href: Href): void => openInTab("applis", href, { root: true });

/** The Activities screen with an address's parameters, from a tapped notification. */
export function openActivity(href: Href): void {
  shell.set({ menuOpen: false });
  if (shell.get().tabsNav) openLink(href);
  else startAt(href);
}

/** Any address, from a tapped notification. Above the tabs, it takes the place of what is open there. */
export function openFromOutside(href: Href): void {
  shell.set({ menuOpen: false });
  const above = stackAbove();
  if (tabOfAddress(href)) openLink(href);
  else if (!above) router.push(href);
  else if (!backTo(href, above)) router.replace(href);
}

/** Puts a tab beneath the screen that is open above the tabs, so that going back leads there. */
export function anchorTab(tab: TabKey): void {
  const { tabsNav } = shell.get();
  if (!tabsNav || currentTab() === tab) return;
  // `navigate` would close the screen above the tabs.
  tabsNav.navigation.dispatch({ ...TabActions.jumpTo(TAB_ROUTES[tab]), target: tabsNav.state.key });
}

type OpenStack = { index?: number; routes: readonly { name: string; params?: object }[] };
/** What a tab has open. A tab that was opened on one of its screens knows only that one until something moves in it. */
function stackOf(tab: TabKey, tabs: TabsNavigation | null): OpenStack | undefined {
  const route = tabs?.state.routes.find(({ name }) => name === TAB_ROUTES[tab]);
  const { screen, params } = (route?.params ?? {}) as { screen?: string; params?: object };
  return route?.state ?? (screen ? { routes: [{ name: screen, params }] } : undefined);
}

/**
 * Closes the menu and the screens above the tabs. False, and nothing else may move: no tabs were open, and the app starts
 * at the address; or a half-filled form stays, and asks.
 */
function reachTabs(href: Href): boolean {
  shell.set({ menuOpen: false });
  const { tabsNav } = shell.get();
  if (!tabsNav) {
    startAt(href);
    return false;
  }
  const outer = stackAbove();
  if (outer) tabsNav.navigation.dispatch({ ...StackActions.popTo("(tabs)"), target: outer.key });
  return !stackAbove();
}

/** Is a screen above the tabs open? A half-filled form may hold back whatever opens next. */
export const isAboveTabs = (): boolean => stackAbove() !== null;

/** The stack that the tabs lie in, while a screen above them is open. */
function stackAbove(): NavigationState | null {
  const { tabsNav } = shell.get();
  const outer = tabsNav && stackAround(tabsNav.state.key);
  return outer && outer.routes[outer.index]?.name !== "(tabs)" ? outer : null;
}

function focus(tab: TabKey, root = false): void {
  if (root) popTabToRoot(tab);
  shell.get().tabsNav?.navigation.navigate(TAB_ROUTES[tab]);
}
