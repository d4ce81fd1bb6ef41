import { useIsRestoring } from "@tanstack/react-query";
import { type Href, usePathname, useSegments } from "expo-router";
import { type ReactNode, use, useEffect, useState } from "react";
import { reasonOf } from "@/core/apiError";
import { phoneClock, within } from "@/core/async";
import { useAuth, useCurrentSpace } from "@/core/auth";
import { push } from "@/core/device/push";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { useConnectivity } from "@/offline/connectivity";
import { refreshed } from "@/offline/reads";
import { NOTIFICATIONS_QUERY_KEY } from "@/shell/bar/badges";
import { markRead } from "@/shell/inbox/markRead";
import { isAboveTabs, openActivity, openFromOutside } from "@/shell/navigation/tabs";
import { isDeciding, onDecided } from "@/ui/deciding";
import { SheetGate } from "@/ui/SheetGate";
import { typed } from "@/ui/typed";
import { ensureChannels } from "./deviceToken";
import { pushState } from "./pushState";
import { refreshFromPush } from "./refreshFromPush";
import { cancelRegistration, register } from "./registration";
import { isShown, onReceived, onTapped } from "./taps";

const LAUNCH_LOOKUP = 1500; // milliseconds

let shownPath = "";

/** The phone's notifications, from the registration to the screen that a tap opens. */
export function PushProvider({ children }: { children: ReactNode }) {
  const path = usePathname();
  const isLocked = !use(SheetGate);
  useEffect(() => {
    shownPath = isLocked ? "" : path;
  }, [path, isLocked]);
  useEffect(follow, []);
  useRegistration(isLocked);
  usePendingTap(path, isLocked);
  return children;
}

function follow(): () => void {
  const stop = push.follow({ isShown: (data) => isShown(data, shownPath), onReceived, onTapped });
  const lookup = push.launchTap().then((tap) => tap && onTapped(tap));
  void within(phoneClock, LAUNCH_LOOKUP, lookup).then(() => pushState.set({ launchChecked: true }));
  return stop;
}

function useRegistration(isLocked: boolean): void {
  const { status, principalKey } = useAuth();
  const { locale } = useLocaleSetting();
  const { online } = useConnectivity();
  // The first registration asks for the permission. That question, even one that doesn't show, would end the lock's own.
  const [mayAsk, setMayAsk] = useState(false);
  if (status === "signedIn" && online && !isLocked && !mayAsk) setMayAsk(true);
  useEffect(() => {
    if (status !== "signedIn" || principalKey === null || !online || !mayAsk) return;
    void ensureChannels(locale).catch(() => undefined);
    void register(principalKey, locale)
      .catch((failure) => console.warn(`[push] inscription : ${reasonOf(failure)}`))
      .then(() => refreshed(NOTIFICATIONS_QUERY_KEY));
    return cancelRegistration;
  }, [status, principalKey, locale, online, mayAsk]);
}

/** Whoever empties a field in a sheet is about to type anew: that ends only with the sheet. */
function useIsTyping(path: string): boolean {
  const isTyped = typed.useValue(({ count }) => count > 0);
  const [typedOn, setTypedOn] = useState<string>();
  if (isTyped && typedOn !== path) setTypedOn(path);
  useEffect(() => {
    if (isTyped || typedOn === undefined) return;
    const end = () => setTypedOn(undefined);
    return isDeciding() ? onDecided(end) : end();
  }, [isTyped, typedOn]);
  return isTyped || typedOn === path;
}

/** Opens a tapped notification's screen as soon as there is something to open it on. */
function usePendingTap(path: string, isLocked: boolean): void {
  const pending = pushState.useValue((state) => state.pending);
  const { status } = useAuth();
  const { space, spaces, setSpace, ready } = useCurrentSpace();
  const subdomain = space?.subdomain;
  const [settledIn, setSettledIn] = useState(subdomain);
  const [leavingTo, setLeavingTo] = useState<{ from: string; to: string; subdomain: string }>();
  const isRestoring = useIsRestoring();
  const isTyping = useIsTyping(path);
  const [group] = useSegments() as string[];
  // From the start and from the sign-in the app is about to move on, and would leave the screen again.
  const isOnItsWay = path === "/" || group === "(auth)" || group === "auth";
  const isReady = status === "signedIn" && ready && !isRestoring && !isOnItsWay && !isLocked;
  useEffect(() => {
    // In another space the tabs begin anew, and must have done so: they would close what opens before.
    if (settledIn !== subdomain) return setSettledIn(subdomain);
    if (leavingTo && (path === leavingTo.to || path !== leavingTo.from)) {
      if (path === leavingTo.to) setSpace(leavingTo.subdomain);
      return setLeavingTo(undefined);
    }
    if (!pending || !isReady) return;
    const other = spaces.find((one) => one.subdomain === pending.subdomain && one.subdomain !== subdomain);
    // The tabs would close a half-filled sheet without a question: the other space waits for its end.
    if (other && !isAboveTabs()) return isTyping ? undefined : setSpace(other.subdomain);
    // Whoever stays in a half-filled form stays in its space. The last tap counts.
    setLeavingTo(other && { from: path, to: pending.route.split("?")[0]!, subdomain: other.subdomain });
    pushState.set({ pending: null });
    refreshFromPush(pending);
    const href = pending.route as Href;
    if (pending.route.startsWith("/activite")) openActivity(href);
    else openFromOutside(href);
    if (pending.messageId) void markRead({ ids: [pending.messageId] });
  });
}
