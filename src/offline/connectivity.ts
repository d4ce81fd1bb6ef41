import NetInfo, { type NetInfoState } from "@react-native-community/netinfo";
import { onlineManager } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { config } from "@/core/config";
import { observable } from "@/core/observable";

/** `reachable`: did the platform answer when last asked? Null while nobody knows. */
export type Connectivity = { online: boolean; type: string; reachable: boolean | null };

const connectivity = observable<Connectivity>({ online: true, type: "unknown", reachable: null });

export const getConnectivity = connectivity.get;
export const subscribeConnectivity = connectivity.subscribe;
export const isOnline = (): boolean => connectivity.get().online;
export const useConnectivity = (): Connectivity => connectivity.useValue((whole) => whole);

/** Only a clear no makes the phone offline: what isn't known yet counts as usable. */
const connectivityOf = ({ isConnected, isInternetReachable, type }: NetInfoState): Connectivity => ({
  online: isConnected !== false && isInternetReachable !== false,
  type,
  reachable: isInternetReachable ?? null,
});

const GATEWAY_FAILURES = [502, 503, 504];
let isStarted = false;

/** Follows the network for the rest of the app's run, and lets reads wait while it is away. */
export function startConnectivity(): void {
  if (isStarted) return;
  isStarted = true;
  // The phone's own probe may be blocked where the platform is reachable, so the platform itself is asked.
  // Any answer of it counts, a refusal too. A gateway with no platform behind it serves a shop like no network:
  // writes then wait, where eight failures would stop them.
  NetInfo.configure({
    reachabilityUrl: `${config.apiUrl}/`,
    reachabilityMethod: "HEAD",
    reachabilityTest: async ({ status }) => !GATEWAY_FAILURES.includes(status),
    useNativeReachability: false,
  });
  onlineManager.setEventListener((setOnline) => {
    setOnline(isOnline());
    return subscribeConnectivity(() => setOnline(isOnline()));
  });
  NetInfo.addEventListener((report) => connectivity.set(connectivityOf(report)));
}

/** A new random UUID: the identity of a write, and the key by which the platform knows it again. */
export const newId = (): string => randomUUID();
