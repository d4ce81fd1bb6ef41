import NetInfo, { type NetInfoState } from "@react-native-community/netinfo";
import { onlineManager } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { watchLine, writesOnTheirWay } from "@/core/api";
import { observable } from "@/core/observable";
import { followPlatform } from "./followPlatform";

/** `reachable`: does the platform answer? Null while nobody knows. */
export type Connectivity = { online: boolean; type: string; reachable: boolean | null };

const connectivity = observable<Connectivity>({ online: true, type: "unknown", reachable: null });

export const getConnectivity = connectivity.get;
export const subscribeConnectivity = connectivity.subscribe;
export const isOnline = (): boolean => connectivity.get().online;
export const useConnectivity = (): Connectivity => connectivity.useValue((whole) => whole);

type Report = Pick<NetInfoState, "isConnected" | "type">;
let isStarted = false;

const BLINK = 5000; // milliseconds: after less, an answer may still come over its old connection
let givingUp: ReturnType<typeof setTimeout> | undefined;

/** A lost line ends the writes that were on their way. Who tries without a network may be right. */
function tell(now: Partial<Connectivity>): void {
  const wasOnline = isOnline();
  connectivity.set(now);
  if (isOnline()) clearTimeout(givingUp);
  else if (wasOnline) givingUp = setTimeout(writesOnTheirWay(), BLINK);
}

/** Follows the network for the rest of the app's run, and lets reads wait while it is away. */
export function startConnectivity(): void {
  if (isStarted) return;
  isStarted = true;
  onlineManager.setEventListener((setOnline) => {
    setOnline(isOnline());
    return subscribeConnectivity(() => setOnline(isOnline()));
  });

  let last: Report | undefined;
  // Only a clear no makes the phone offline: what isn't known yet counts as usable.
  const platform = followPlatform((reachable) => tell({ online: reachable, reachable }));
  watchLine(platform);
  // The phone's own verdict is left aside: its probe may be blocked where the platform is reachable.
  NetInfo.configure({ useNativeReachability: false, reachabilityShouldRun: () => false });
  NetInfo.addEventListener(({ isConnected, type }) => {
    if (last?.isConnected === isConnected && last.type === type) return;
    last = { isConnected, type };
    const isAway = isConnected === false;
    tell({ online: !isAway, type, reachable: isAway ? false : null });
    if (isAway) platform.rest();
    else platform.ask();
  });
}

/** A new random UUID: the identity of a write, and the key by which the platform knows it again. */
export const newId = (): string => randomUUID();
