import CircleAlert from "lucide-react-native/icons/circle-alert";
import Lock from "lucide-react-native/icons/lock";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import Trash2 from "lucide-react-native/icons/trash-2";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useErrorText } from "@/core/errorText";
import type { OutboxItem } from "@/offline/outbox/records";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { useElapsed } from "@/ui/useElapsed";
import { useLeavingRow } from "@/ui/useLeavingRow";
import { useOtherSpace } from "./useOtherSpace";

type Reviewed = Pick<OutboxItem, "id" | "label" | "path" | "lastError" | "failedAt">;
type ReviewItemProps = {
  item: Reviewed;
  note?: string; // what to do about it, where it has no buttons
  onRetry?: (id: string) => void; // absent: sending again could do it twice
  onDismiss?: (id: string) => void; // absent: money that was taken stays
};

export const ReviewItem = memo(function ReviewItem({ item, note, onRetry, onDismiss }: ReviewItemProps) {
  const t = useTranslations("app.ui.review");
  const errorText = useErrorText();
  const elapsed = useElapsed();
  const space = useOtherSpace(item);
  const { id, label, lastError, failedAt } = item;
  const once = useLeavingRow(id);
  const reason = errorText(lastError, { storedMessage: true });
  const time = failedAt && elapsed(failedAt);
  return (
    <Card>
      <View {...asOne(say(label, space, reason, time))} style={styles.head}>
        <CircleAlert size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.danger} aria-hidden />
        <View style={styles.texts}>
          <T variant="smallStrong">{label}</T>
          {space && (
            <T variant="caption" color={colors.mutedForeground}>
              {space}
            </T>
          )}
          <T variant="caption" color={colors.crimsonInk}>
            {reason}
          </T>
          {time && (
            <T variant="numSmall" color={colors.mutedForeground}>
              {time}
            </T>
          )}
        </View>
      </View>
      {!onDismiss && (
        <View style={styles.head}>
          <Lock size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
          <T variant="caption" color={colors.mutedForeground} style={styles.texts}>
            {note ?? t(onRetry ? "locked" : "lockedUnknown")}
          </T>
        </View>
      )}
      {(onRetry || onDismiss) && (
        <View style={styles.actions}>
          {onRetry && (
            <Button
              label={t("retry")}
              icon={RotateCw}
              variant="neutral"
              size="md"
              onPress={() => once(() => onRetry(id))}
              style={styles.action}
            />
          )}
          {onDismiss && (
            <Button
              label={t("dismiss")}
              icon={Trash2}
              variant="ghostDanger"
              size="md"
              onPress={() => onDismiss(id)}
              style={styles.action}
            />
          )}
        </View>
      )}
    </Card>
  );
});

const styles = StyleSheet.create({
  head: { flexDirection: "row", gap: spacing.md },
  texts: { flex: 1, gap: 2 },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  action: { flexGrow: 1 },
});
