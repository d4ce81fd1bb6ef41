import CloudOff from "lucide-react-native/icons/cloud-off";
import LoaderCircle from "lucide-react-native/icons/loader-circle";
import { memo } from "react";
import { useTranslations } from "use-intl";
import { useConnectivity } from "@/offline/connectivity";
import type { JournalEntry } from "@/offline/outbox/records";
import { colors } from "@/ui/theme";
import { useOtherSpace } from "./useOtherSpace";
import { WaitingCard } from "./WaitingCard";

/** A sale whose answer never came. The outbox sends it again by itself, with the same key. */
export const InflightRow = memo(function InflightRow({ entry }: { entry: JournalEntry }) {
  const t = useTranslations("app.ui.pending");
  const { online } = useConnectivity();
  const space = useOtherSpace(entry.request);
  return (
    <WaitingCard
      icon={online ? LoaderCircle : CloudOff}
      iconColor={online ? colors.primary : colors.mutedForeground}
      title={t("saleTitle")}
      notes={[entry.label, space, t(online ? "saleBody" : "saleBodyOffline")]}
    />
  );
});
