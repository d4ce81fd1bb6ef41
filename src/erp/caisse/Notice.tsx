import CloudOff from "lucide-react-native/icons/cloud-off";
import Info from "lucide-react-native/icons/info";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { memo, type ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";

const looks = {
  offline: { icon: CloudOff, ink: colors.inkSoft, bg: colors.card, border: colors.border },
  info: { icon: Info, ink: colors.secondaryForeground, bg: colors.infoSoft, border: colors.infoSoft },
  attention: {
    icon: TriangleAlert,
    ink: colors.crimsonInk,
    bg: colors.crimsonSoft,
    border: colors.crimsonSoft,
  },
} as const;

type NoticeProps = {
  tone?: keyof typeof looks;
  action?: ReactNode; // under the text
  style?: StyleProp<ViewStyle>;
  children: string;
};

/** What the cashier must know before going on. */
export const Notice = memo(function Notice({ tone = "offline", action, style, children }: NoticeProps) {
  const { icon: Icon, ink, bg, border } = looks[tone];
  return (
    <View role="alert" aria-live="polite" style={[styles.notice, { backgroundColor: bg, borderColor: border }, style]}>
      <Icon size={iconSize.sm} strokeWidth={ICON_STROKE} color={ink} style={styles.icon} aria-hidden />
      <View style={styles.texts}>
        <T variant="small" color={ink}>
          {children}
        </T>
        {action}
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  notice: {
    flexDirection: "row",
    gap: 10,
    paddingHorizontal: 14,
    paddingVertical: spacing.md,
    borderWidth: 1,
    borderRadius: radius.xl,
    borderCurve: "continuous",
  },
  icon: { marginTop: 2 },
  texts: { flex: 1, gap: spacing.sm },
});
