import { router } from "expo-router";
import type { ReactNode } from "react";
import { useConnectivity } from "@/offline/connectivity";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { Lasting } from "./Lasting";
import { OfflineBannerView, type OfflineBannerViewProps } from "./OfflineBannerView";
import { useTabBarInset } from "./tabInsets";

/** To what waits to be sent, or was refused. */
export function useOpenPendingSends(): () => void {
  const isInTabs = useTabBarInset() !== null;
  // In the tabs, the Activities screen comes beneath: its tab would have no way to it. From above them, back leads back.
  return () => router.push("/activite/envois", { withAnchor: isInTabs });
}

type OfflineBannerProps = Pick<OfflineBannerViewProps, "onReview" | "readOnly" | "style"> & {
  /** What the screen says itself when there is no network; null: nothing. */
  offline?: ReactNode;
};

/** At the top of nearly every screen: the network, and what waits for it. */
export function OfflineBanner({ offline, style, ...props }: OfflineBannerProps) {
  const openPendingSends = useOpenPendingSends();
  const { online } = useConnectivity();
  const { pending, inflight, failed, flushing } = useOutbox();
  const waiting = pending + inflight.filter(({ outcome }) => !outcome).length;
  const hasNews = !online || failed.length > 0;
  const view = (hasNews || flushing || waiting > 0) && (
    <OfflineBannerView
      {...props}
      online={online}
      pending={waiting}
      failed={failed.length}
      sending={flushing}
      onPending={openPendingSends}
    />
  );
  return (
    <Lasting fromStart={hasNews} style={style}>
      {online || offline === undefined ? view : offline}
    </Lasting>
  );
}
