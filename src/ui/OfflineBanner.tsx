import { router } from "expo-router";
import { useEffect, useState } from "react";
import { useConnectivity } from "@/offline/connectivity";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { OfflineBannerView, type OfflineBannerViewProps } from "./OfflineBannerView";
import { useTabBarInset } from "./tabInsets";

const PATIENCE = 1000; // milliseconds

/** To what waits to be sent, or was refused. */
export function useOpenPendingSends(): () => void {
  const isInTabs = useTabBarInset() !== null;
  // In the tabs, the Activities screen comes beneath: its tab would have no way to it. From above them, back leads back.
  return () => router.push("/activite/envois", { withAnchor: isInTabs });
}

/** At the top of nearly every screen: the network, and what waits for it. */
export function OfflineBanner(props: Pick<OfflineBannerViewProps, "onReview" | "readOnly" | "style">) {
  const openPendingSends = useOpenPendingSends();
  const { online } = useConnectivity();
  const { pending, inflight, failed, flushing } = useOutbox();
  const waiting = pending + inflight.filter(({ outcome }) => !outcome).length;
  const isSending = flushing || waiting > 0;
  const hasNews = !online || failed.length > 0;
  // Most sendings end at once. A bar that came and went with each would move the page under the thumb.
  const isLong = useLasting(hasNews || isSending);
  if (!hasNews && !isLong) return null;
  return (
    <OfflineBannerView
      {...props}
      online={online}
      pending={waiting}
      failed={failed.length}
      sending={flushing}
      onPending={openPendingSends}
    />
  );
}

/** Has it been so for a while? */
function useLasting(isSo: boolean): boolean {
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    if (!isSo) return;
    const timer = setTimeout(() => setLong(true), PATIENCE);
    return () => {
      clearTimeout(timer);
      setLong(false);
    };
  }, [isSo]);
  return isSo && isLong;
}
