import { useQuery } from "@tanstack/react-query";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { useTranslations } from "use-intl";
import { offlineReviewRead, openScreen } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";

/** Leads to the payments that the space could not book: all of them for who may review them, else one's own. */
export function OfflineReviewRow({ space }: { space: string }) {
  const t = useTranslations("erp.facturation.payment");
  const { online } = useConnectivity();
  const { data } = useQuery(offlineReviewRead(space, "invoice_payment", online));
  const open = () => openScreen(`/erp/${space}/caisse/revue?type=paiements`);
  if (!data || !(data.canReview ? data.toReview : data.mine).length) return null;
  return (
    <ListGroup>
      {data.canReview ? (
        <ListRow
          icon={CircleAlert}
          iconTone="attention"
          title={t("reviewRow")}
          count={data.toReview.length}
          onPress={open}
        />
      ) : (
        <ListRow icon={CloudUpload} title={t("mineRow")} onPress={open} />
      )}
    </ListGroup>
  );
}
