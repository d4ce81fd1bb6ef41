import { useQuery } from "@tanstack/react-query";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CloudAlert from "lucide-react-native/icons/cloud-alert";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { useTranslations } from "use-intl";
import { offlineReviewRead, openScreen } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { useOpenPendingSends } from "@/ui/OfflineBanner";
import { caisseHref } from "../caisseHref";
import { useHeldSales } from "../useHeldSales";

/** Offline sales of the whole space that aren't booked yet: on this phone, or set aside by the space. */
export function HeldSales({ space }: { space: string }) {
  const t = useTranslations("erp.caisse.hub");
  const { online } = useConnectivity();
  const review = useQuery(offlineReviewRead(space, "pos_order", online)).data;
  const { waiting, stuck } = useHeldSales(space);
  const openPendingSends = useOpenPendingSends();
  const openReview = () => openScreen(caisseHref.review(space));
  const isMine = !!review && !review.canReview && review.mine.length > 0;
  if (!review?.canReview && !isMine && !waiting && !stuck) return null;
  return (
    <ListGroup>
      {review?.canReview && (
        <ListRow
          icon={CircleAlert}
          title={t("review")}
          subtitle={t(review.toReview.length ? "reviewHint" : "reviewNone")}
          count={review.toReview.length}
          onPress={openReview}
        />
      )}
      {isMine && (
        <ListRow
          icon={CircleAlert}
          title={t("mine")}
          subtitle={t("mineHint")}
          count={review.mine.filter(({ state }) => state === "to_review").length}
          onPress={openReview}
        />
      )}
      {waiting > 0 && (
        <ListRow
          icon={CloudUpload}
          title={t("offlineWaiting", { count: waiting })}
          titleLines={2}
          onPress={openPendingSends}
        />
      )}
      {stuck > 0 && (
        <ListRow
          icon={CloudAlert}
          iconTone="attention"
          title={t("offlineStuck", { count: stuck })}
          titleLines={2}
          subtitle={t("offlineStuckHint")}
          subtitleLines={3}
          onPress={openPendingSends}
        />
      )}
    </ListGroup>
  );
}
