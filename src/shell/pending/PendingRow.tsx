import CloudUpload from "lucide-react-native/icons/cloud-upload";
import LoaderCircle from "lucide-react-native/icons/loader-circle";
import X from "lucide-react-native/icons/x";
import { memo } from "react";
import { useTranslations } from "use-intl";
import { useErrorText } from "@/core/errorText";
import { canCancel, type OutboxItem } from "@/offline/outbox/records";
import { Button } from "@/ui/Button";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useElapsed } from "@/ui/useElapsed";
import { useOtherSpace } from "./useOtherSpace";
import { WaitingCard } from "./WaitingCard";

type PendingRowProps = { item: OutboxItem; sending: boolean; onCancel: (item: OutboxItem) => void };

export const PendingRow = memo(function PendingRow({ item, sending, onCancel }: PendingRowProps) {
  const t = useTranslations("app.ui.pending");
  const errorText = useErrorText();
  const elapsed = useElapsed("since");
  const space = useOtherSpace(item);
  const { label, createdAt, lastError, firstTriedAt } = item;
  if (sending) return <WaitingCard icon={LoaderCircle} title={label} notes={[space, t("sending")]} />;
  const reason = lastError && errorText(lastError.code);
  return (
    <WaitingCard
      icon={CloudUpload}
      title={label}
      notes={[space, t("since", { when: elapsed(createdAt) }), reason && t("lastFailure", { reason })]}
    >
      {canCancel(item) && (
        <Button
          label={t("cancel")}
          icon={X}
          variant="ghostDanger"
          size="md"
          onPress={() => onCancel(item)}
          style={{ alignSelf: "flex-start" }}
        />
      )}
      {firstTriedAt !== undefined && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("maybeDone")}
        </T>
      )}
    </WaitingCard>
  );
});
