import { type Href, Link, useNavigationContainerRef } from "expo-router";
import { CommonActions, LinkingContext, type NavigationState } from "expo-router/react-navigation";
import { use, useLayoutEffect } from "react";

type Links = {
  /**
   * Opens an address as a link from outside does: what lies above the tabs closes, tabs already open are used again,
   * and the tab's first screen is beneath. `router.push` of a tab's address from above the tabs adds second tabs.
   */
  openLink(address: string): void;
  /** Closes everything and opens the address as a fresh start of the app does. */
  startAt(address: string): void;
  /** The route of the tab that the address lies in; null: above the tabs, or elsewhere. */
  tabOfAddress(address: string): string | null;
  /** What is open inside a route. The copy that the route's own navigator holds has no keys until something moves there. */
  openIn(routeKey: string): NavigationState | undefined;
};

const closed = () => console.warn("[links] no navigator yet");
let links: Links = { openLink: closed, startAt: closed, tabOfAddress: () => null, openIn: () => undefined };

export const openLink = (href: Href): void => links.openLink(Link.resolveHref(href));
export const startAt = (href: Href): void => links.startAt(Link.resolveHref(href));
export const tabOfAddress = (href: Href): string | null => links.tabOfAddress(Link.resolveHref(href));
export const openIn = (routeKey: string): NavigationState | undefined => links.openIn(routeKey);

type Branch = { routes: { name: string; state?: unknown }[] };
/** From the outermost stack inwards, along the screen that would show. */
function tabIn(state: Branch | undefined): string | null {
  const top = state?.routes.at(-1);
  const inner = top?.state as Branch | undefined;
  return top?.name === "(tabs)" ? (inner?.routes.at(-1)?.name ?? null) : inner ? tabIn(inner) : null;
}

function stateIn(state: NavigationState | undefined, routeKey: string): NavigationState | undefined {
  for (const route of state?.routes ?? []) {
    const inner = route.state as NavigationState | undefined;
    const found = route.key === routeKey ? inner : stateIn(inner, routeKey);
    if (found) return found;
  }
  return undefined;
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
        if (action) container.dispatch(action);
      },
      startAt(href) {
        // The outermost state has one route, the root layout: what is replaced is the stack within.
        const target = container.getRootState().routes[0]?.state?.key;
        const state = getStateFromPath(href, config)?.routes[0]?.state;
        if (state) container.dispatch({ ...CommonActions.reset(state), target });
      },
      tabOfAddress: (href) => tabIn(getStateFromPath(href, config)),
      openIn: (routeKey) => stateIn(container.getRootState(), routeKey),
    };
  }, [container, options]);
  return null;
}
