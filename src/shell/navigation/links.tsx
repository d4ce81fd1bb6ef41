import { type Href, Link, useNavigationContainerRef } from "expo-router";
import {
  CommonActions,
  LinkingContext,
  type NavigationAction,
  type NavigationState,
  StackActions,
} from "expo-router/react-navigation";
import { use, useLayoutEffect } from "react";
import { recordOf } from "@/core/links/addressParams";

type Links = {
  /**
   * Opens an address as a link from outside does: what lies above the tabs closes, tabs already open are used again,
   * and the tab's first screen is beneath. `router.push` of a tab's address from above the tabs adds second tabs.
   */
  openLink(address: string): void;
  /** Closes everything and opens the address as a fresh start of the app does. False: a half-filled form stays, and asks. */
  startAt(address: string): boolean;
  /** The route of the tab that the address lies in; null: above the tabs, or elsewhere. */
  tabOfAddress(address: string): string | null;
  /** Goes back to that very screen in the stack; false: it isn't there. The router would take one with another record for it. */
  backTo(address: string, stack: NavigationState): boolean;
  /** What is open inside a route. The copy that the route's own navigator holds has no keys until something moves there. */
  openIn(routeKey: string): NavigationState | undefined;
  /** The stack in which a navigator lies. What the navigators themselves tell may be a moment old. */
  stackAround(navigatorKey: string): NavigationState | undefined;
};

const closed = () => {
  console.warn("[links] no navigator yet");
  return true;
};
let links: Links = {
  openLink: closed,
  startAt: closed,
  tabOfAddress: () => null,
  backTo: () => false,
  openIn: () => undefined,
  stackAround: () => undefined,
};

export const openLink = (href: Href): void => links.openLink(Link.resolveHref(href));
export const startAt = (href: Href): boolean => links.startAt(Link.resolveHref(href));
export const tabOfAddress = (href: Href): string | null => links.tabOfAddress(Link.resolveHref(href));
export const backTo = (href: Href, stack: NavigationState): boolean => links.backTo(Link.resolveHref(href), stack);
export const openIn = (routeKey: string): NavigationState | undefined => links.openIn(routeKey);
export const stackAround = (navigatorKey: string): NavigationState | undefined => links.stackAround(navigatorKey);

type Branch = { routes: { name: string; state?: unknown }[] };
/** From the outermost stack inwards, along the screen that would show. */
function tabIn(state: Branch | undefined): string | null {
  const top = state?.routes.at(-1);
  const inner = top?.state as Branch | undefined;
  return top?.name === "(tabs)" ? (inner?.routes.at(-1)?.name ?? null) : inner ? tabIn(inner) : null;
}

type Asked = { routes: { name: string; params?: object; state?: Asked }[] };
/** The screen that an address would open in that stack; undefined: it opens elsewhere. */
function screenIn(stack: NavigationState, open: NavigationState, asked?: Asked): Asked["routes"][0] | undefined {
  const next = asked?.routes.at(-1);
  if (open.key === stack.key) return next;
  const front = open.routes[open.index];
  return front?.state && front.name === next?.name
    ? screenIn(stack, front.state as NavigationState, next.state)
    : undefined;
}

const isSame = (open: Asked["routes"][0], asked: Asked["routes"][0] | undefined) =>
  open.name === asked?.name && recordOf(open) === recordOf(asked);

function stateIn(state: NavigationState | undefined, routeKey: string): NavigationState | undefined {
  for (const route of state?.routes ?? []) {
    const inner = route.state as NavigationState | undefined;
    const found = route.key === routeKey ? inner : stateIn(inner, routeKey);
    if (found) return found;
  }
  return undefined;
}

function stateAround(state: NavigationState | undefined, navigatorKey: string): NavigationState | undefined {
  for (const route of state?.routes ?? []) {
    const inner = route.state as NavigationState | undefined;
    const found = inner?.key === navigatorKey ? state : stateAround(inner, navigatorKey);
    if (found) return found;
  }
  return undefined;
}

type Step = { name: string; path?: string; pop?: boolean; params?: object };
/**
 * The same move, asked of the navigator in which it leaves what is open. Asked of the outermost one, it would come down
 * as parameters, and close a half-filled form without a question.
 */
function whereWaysPart(action: NavigationAction, root: NavigationState): NavigationAction {
  if (action.type !== "NAVIGATE") return action;
  let step = action.payload as Step;
  let at = root;
  for (;;) {
    const { name, state } = at.routes[at.index]!;
    const { screen, ...rest } = (step.params ?? {}) as Omit<Step, "name"> & { screen?: string };
    if (name !== step.name || !screen || !state?.key) return { ...action, payload: step, target: at.key };
    step = { name: screen, ...rest };
    at = state as NavigationState;
  }
}

/**
 * The outermost stack, while something lies over the whole app there, as the scanner does. That has to close first: a
 * half-filled form beneath it would go without a question.
 */
function coveredIn(root: NavigationState): NavigationState | undefined {
  const stack = root.routes[0]?.state as NavigationState | undefined;
  const isApp = ({ name }: { name: string }) => name === "(app)";
  return stack?.routes.some(isApp) && !isApp(stack.routes[stack.index]!) ? stack : undefined;
}

/** Gives the functions the router. Stands before the root stack, whose first screen may call them at once. */
export function LinkBridge() {
  const container = useNavigationContainerRef();
  const { options } = use(LinkingContext);
  useLayoutEffect(() => {
    if (!options?.getStateFromPath || !options.getActionFromState) return;
    const { getStateFromPath, getActionFromState, config } = options;
    links = {
      openLink(href) {
        const state = getStateFromPath(href, config);
        const action = state && getActionFromState(state, config);
        if (!action) return;
        const covered = coveredIn(container.getRootState());
        if (covered) container.dispatch({ ...StackActions.popTo("(app)"), target: covered.key });
        container.dispatch(whereWaysPart(action, container.getRootState()));
      },
      startAt(href) {
        // The outermost state has one route, the root layout: what is replaced is the stack within.
        const before = container.getRootState();
        const target = before.routes[0]?.state?.key;
        const state = getStateFromPath(href, config)?.routes[0]?.state;
        if (state) container.dispatch({ ...CommonActions.reset(state), target });
        return container.getRootState() !== before;
      },
      tabOfAddress: (href) => tabIn(getStateFromPath(href, config)),
      backTo(href, stack) {
        let asked = screenIn(stack, container.getRootState(), getStateFromPath(href, config));
        let at = stack;
        // Both may lie in one more stack, as an incident and the report of a new one do.
        for (let front = at.routes[at.index]; front?.state && asked?.state; front = at.routes[at.index]) {
          if (!isSame(front, asked)) break;
          asked = asked.state.routes.at(-1);
          at = front.state as NavigationState;
        }
        const open = at.routes.findLast((one) => !one.state && isSame(one, asked));
        if (!open) return false;
        const index = at.routes.indexOf(open);
        const routes = at.routes.slice(0, index + 1);
        // Not as steps back, which a half-written note lets pass: those are the person's own.
        if (index < at.index) container.dispatch({ ...CommonActions.reset({ ...at, index, routes }), target: at.key });
        return true;
      },
      openIn: (routeKey) => stateIn(container.getRootState(), routeKey),
      stackAround: (navigatorKey) => stateAround(container.getRootState(), navigatorKey),
    };
  }, [container, options]);
  return null;
}
