import ChevronRight from "lucide-react-native/icons/chevron-right";
import CloudOff from "lucide-react-native/icons/cloud-off";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { memo, type ReactNode } from "react";
import { Pressable, type PressableProps, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { useTranslations } from "use-intl";
import type { Icon } from "./icon";
import { T } from "./T";
import { colors, HIT, ICON_STROKE, iconSize, radius } from "./theme";

export type OfflineBannerViewProps = {
  online: boolean;
  pending: number;
  failed: number;
  sending: boolean;
  onReview?: () => void;
  onPending?: () => void;
  /** The screen saves nothing offline. */
  readOnly?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** What the network and the waiting writes are doing, in one line; nothing when all is well. */
export const OfflineBannerView = memo(function OfflineBannerView(props: OfflineBannerViewProps) {
  const { online, pending, failed, sending, onReview, onPending, readOnly, style } = props;
  const t = useTranslations("app.ui.offline");
  if (!online) {
    const count = t.rich("pending", { count: pending, n: (digits) => <T variant="num">{digits}</T> });
    return (
      <Bar icon={CloudOff} ink={colors.mutedForeground} onPress={onPending} hint={t("openPending")} style={style} alert>
        <T variant="small" color={colors.mutedForeground} style={styles.text}>
          {t("offline")}
          {" · "}
          {pending > 0 ? count : t(readOnly ? "readOnly" : "nothingPending")}
        </T>
      </Bar>
    );
  }
  if (failed > 0)
    return (
      <Bar
        icon={TriangleAlert}
        ink={colors.crimsonInk}
        onPress={onReview}
        hint={t("open")}
        style={[styles.failed, style]}
      >
        <T variant="smallStrong" color={colors.crimsonInk} style={styles.text}>
          {t("failed", { count: failed })}
        </T>
      </Bar>
    );
  if (sending || pending > 0)
    return (
      <Bar icon={RefreshCw} ink={colors.primary} onPress={onPending} hint={t("openPending")} style={style}>
        <T variant="small" color={colors.primary} style={styles.text}>
          {t("sending", { count: Math.max(pending, 1) })}
        </T>
      </Bar>
    );
  return null;
});

type BarProps = {
  icon: Icon;
  ink: string;
  onPress?: () => void;
  hint: string;
  alert?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

function Bar({ icon: Icon, ink, onPress, hint, alert, style, children }: BarProps) {
  const content = (
    <>
      <Icon size={iconSize.sm} strokeWidth={ICON_STROKE} color={ink} aria-hidden />
      {children}
      {onPress && <ChevronRight size={iconSize.sm} strokeWidth={ICON_STROKE} color={ink} aria-hidden />}
    </>
  );
  if (!onPress)
    return (
      <View role={alert ? "alert" : undefined} aria-live="polite" style={[styles.bar, style]}>
        {content}
      </View>
    );
  const look: PressableProps["style"] = ({ pressed }) => [styles.bar, styles.button, style, pressed && styles.pressed];
  return (
    <Pressable role="button" accessibilityHint={hint} aria-live="polite" onPress={onPress} style={look}>
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: 40,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.xl,
    borderCurve: "continuous",
    backgroundColor: colors.card,
  },
  button: { minHeight: HIT },
  failed: { minHeight: HIT, backgroundColor: colors.crimsonSoft },
  pressed: { backgroundColor: colors.muted },
  text: { flex: 1 },
});
