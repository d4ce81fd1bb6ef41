import { type ReactNode, useEffect } from "react";
import { AppState } from "react-native";
import { useAuth } from "@/core/auth";
import { pruneDamaged } from "@/core/pruneDamaged";
import { isOnline, startConnectivity, subscribeConnectivity } from "./connectivity";
import { flushOutbox, followSession, pruneKeptOutboxes, resumeOutbox } from "./outbox/phoneOutbox";
import "./delivered";
import { SpacePreload } from "./preload/SpacePreload";
import { QueryPersistence } from "./QueryPersistence";
import { loadSessionEndNotice } from "./sessionEndNotice";

/** Wakes the outbox when the network or the person comes back. Gives what stops it. */
function startOffline(): () => void {
  void loadSessionEndNotice();
  void pruneKeptOutboxes();
  void pruneDamaged().catch(() => undefined); // again at the next start
  startConnectivity();
  let wasOnline = isOnline();
  const leaveNetwork = subscribeConnectivity(() => {
    const isBack = isOnline() && !wasOnline;
    wasOnline = isOnline();
    if (isBack) resumeOutbox();
  });
  const foreground = AppState.addEventListener("change", (state) => {
    if (state === "active") void flushOutbox();
  });
  return () => {
    leaveNetwork();
    foreground.remove();
  };
}

/** What works without a network, for the person who is signed in. */
export function OfflineProvider({ children }: { children: ReactNode }) {
  const { principal, principalKey } = useAuth();
  useEffect(startOffline, []);
  useEffect(() => followSession(principalKey, principal));
  return (
    <QueryPersistence principalKey={principalKey}>
      {children}
      <SpacePreload />
    </QueryPersistence>
  );
}
