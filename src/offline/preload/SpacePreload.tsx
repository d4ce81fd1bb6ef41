import { type QueryClient, useIsRestoring, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { useCurrentSpace } from "@/core/currentSpace";
import { isOnline, subscribeConnectivity } from "@/offline/connectivity";
import { getOutbox, subscribeOutbox } from "@/offline/outbox/phoneOutbox";
import { preloadSpace } from "./preloadSpace";

/** A preload older than this is done again when its space is opened, and when the network comes back. */
export const PRELOAD_OPEN_AGE = 30 * 60_000;
export const PRELOAD_NETWORK_AGE = 6 * 3_600_000;
const AGAIN = 120_000; // milliseconds after a run that failed, then twice as long each time

/** Keeps on the phone what work in the current space needs without a network. Shows nothing. */
export function SpacePreload() {
  const client = useQueryClient();
  const isRestoring = useIsRestoring();
  const { space, ready } = useCurrentSpace();
  const subdomain = ready && space?.status === "active" ? space.subdomain : undefined;
  useEffect(() => {
    if (subdomain && !isRestoring) return keepPreloaded(client, subdomain);
  }, [client, subdomain, isRestoring]);
  return null;
}

/** Gives the action that stops it. */
function keepPreloaded(client: QueryClient, space: string): () => void {
  let again: ReturnType<typeof setTimeout> | undefined;
  let pause = AGAIN;
  async function preload(maxAge: number): Promise<void> {
    clearTimeout(again);
    const outcome = await preloadSpace(client, space, { maxAge });
    if (outcome !== "failed") pause = AGAIN;
    else if (!isLeft) {
      clearTimeout(again); // of another caller that shared the run
      again = setTimeout(() => void preload(maxAge), pause);
      pause = Math.min(2 * pause, PRELOAD_OPEN_AGE);
    }
  }
  let isLeft = false;
  void preload(PRELOAD_OPEN_AGE);

  let wasOnline = isOnline();
  const leaveNetwork = subscribeConnectivity(() => {
    const isBack = isOnline() && !wasOnline;
    wasOnline = isOnline();
    if (isBack) void preload(PRELOAD_NETWORK_AGE);
  });

  let hadWrites = getOutbox().pending.length > 0;
  const leaveOutbox = subscribeOutbox(() => {
    const { pending, flushing } = getOutbox();
    const isEmptied = hadWrites && pending.length === 0 && !flushing;
    hadWrites = !isEmptied && (hadWrites || pending.length > 0);
    if (isEmptied) void preload(0); // the space has changed
  });
  return () => {
    isLeft = true;
    clearTimeout(again);
    leaveNetwork();
    leaveOutbox();
  };
}
