import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useAuth } from "@/core/auth";
import { useErrorText } from "@/core/errorText";
import { acknowledgeSessionEnd } from "@/offline/outbox/phoneOutbox";
import { type SessionEndNotice, useSessionEndNotice } from "@/offline/sessionEndNotice";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/Sheet";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { toastQueue } from "@/ui/toast";

/** Over the signed-out screens: what waited when the session ended is still on this phone. Closing it only closes it. */
export function SessionEndSheet() {
  const t = useTranslations("app.socle.sessionEnd");
  const { status } = useAuth();
  const notice = useSessionEndNotice();
  const [held, setHeld] = useState(notice); // stays on screen while the sheet slides away
  if (notice && notice !== held) setHeld(notice);
  const advice = useAdvice(held);
  const isSignedOut = status === "signedOut";
  const isVisible = notice !== null && isSignedOut;
  useEffect(() => {
    if (isSignedOut) toastQueue.set({ toasts: [] }); // "will be sent" no longer holds, and a failure may stay until it is closed
  }, [isSignedOut]);
  if (!held) return null;

  const { count } = held;
  return (
    <Sheet
      visible={isVisible}
      onClose={acknowledgeSessionEnd}
      title={t("keptTitle")}
      description={count > 0 ? t("keptLead", { count }) : undefined}
      footer={<Button label={t("keptConfirm")} onPress={acknowledgeSessionEnd} />}
    >
      {count > 0 && (
        <>
          <Labels notice={held} />
          <T color={colors.inkSoft}>{advice}</T>
        </>
      )}
      <Refused notice={held} />
    </Sheet>
  );
}

/** Sales that don't leave by themselves: their till asks what to do. */
function Refused({ notice: { refused = [] } }: { notice: SessionEndNotice }) {
  const t = useTranslations("app.ui.account");
  const errorText = useErrorText();
  return refused.map(({ label, error }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two sales may bear the same label, and the list never changes
    <T key={index} color={colors.inkSoft}>
      {t("saleStopped", { label, reason: errorText(error, { storedMessage: true }) })}
    </T>
  ));
}

/** How to get the writes to the space after all. Employees have a login, not an account. */
function useAdvice(notice: SessionEndNotice | null): string {
  const t = useTranslations("app.socle.sessionEnd");
  if (!notice) return "";
  const { count, name, sessionKind } = notice;
  const isEmployee = sessionKind === "space_user";
  if (!name) return t(isEmployee ? "keptBodyLogin" : "keptBody", { count });
  return t(isEmployee ? "keptBodyLoginNamed" : "keptBodyNamed", { count, name });
}

function Labels({ notice: { labels, count } }: { notice: SessionEndNotice }) {
  const t = useTranslations("app.socle.sessionEnd");
  const more = count - labels.length;
  return (
    <View role="list" aria-label={t("listLabel")} style={styles.list}>
      {labels.map((label, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two writes may bear the same label, and the list never changes
        <View key={index} role="listitem" style={[styles.row, index > 0 && styles.line]}>
          <View style={styles.tile} aria-hidden>
            <CloudUpload size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} />
          </View>
          <T variant="smallStrong" style={styles.label}>
            {label}
          </T>
        </View>
      ))}
      {more > 0 && (
        <View style={[styles.row, styles.line]}>
          <T variant="caption" color={colors.mutedForeground}>
            {t("more", { count: more })}
          </T>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { ...surface, overflow: "hidden" },
  row: { minHeight: 52, flexDirection: "row", alignItems: "center", gap: spacing.md, padding: spacing.md },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  tile: {
    width: 32,
    height: 32,
    borderRadius: radius.md,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: colors.secondary,
  },
  label: { flex: 1 },
});
