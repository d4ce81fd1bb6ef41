import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Info from "lucide-react-native/icons/info";
import { useEffect, useState } from "react";
import {
  AccessibilityInfo,
  Animated,
  Easing,
  KeyboardAvoidingView,
  Platform,
  Pressable,
  StyleSheet,
  View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { T } from "./T";
import { colors, ICON_STROKE, iconSize, motion, radius, shadow, spacing } from "./theme";
import { type QueuedToast, timeLeft, toast, toastOffset, toastQueue } from "./toast";
import { useBottomInset } from "./useKeyboardShown";

const tones = {
  neutral: { icon: Info, color: colors.primaryLight },
  success: { icon: CircleCheck, color: colors.successSoft },
  danger: { icon: CircleAlert, color: colors.dangerSoft },
} as const;

/** The head of the queue, clear of the bars and of the keyboard. */
export function ToastView({ above, isOnTop }: { above?: number; isOnTop: boolean }) {
  const { top } = useSafeAreaInsets();
  const bottom = useBottomInset();
  const highest = toastOffset.useValue((offset) => offset.highest);
  const head = toastQueue.useValue(({ toasts }) => toasts[0]);
  const offset = above ?? highest;
  return (
    <KeyboardAvoidingView behavior="padding" style={[styles.host, { paddingTop: top }]}>
      <View style={styles.place}>{isOnTop && <Shown head={head} />}</View>
      <View style={[styles.below, { height: offset === null ? bottom + spacing.lg : offset + spacing.sm }]} />
    </KeyboardAvoidingView>
  );
}

/** Keeps the toast that leaves until it has faded. */
function Shown({ head }: { head?: QueuedToast }) {
  const [shown, setShown] = useState(head);
  const [progress] = useState(() => new Animated.Value(0));
  const isLeaving = shown !== undefined && shown.id !== head?.id;
  if (!shown && head) setShown(head);
  useEffect(() => {
    if (!shown) return;
    const animation = Animated.timing(progress, {
      toValue: isLeaving ? 0 : 1,
      duration: isLeaving ? motion.fast : motion.base,
      easing: isLeaving ? Easing.in(Easing.cubic) : Easing.out(Easing.cubic),
      useNativeDriver: Platform.OS !== "web",
    });
    animation.start(({ finished }) => {
      if (finished && isLeaving) setShown(undefined);
    });
    return () => animation.stop();
  }, [shown, isLeaving, progress]);
  if (!shown) return null;
  const rise = progress.interpolate({ inputRange: [0, 1], outputRange: [16, 0] });
  return (
    <Animated.View style={[isLeaving && styles.deaf, { opacity: progress, transform: [{ translateY: rise }] }]}>
      <Toast key={shown.id} toast={shown} />
    </Animated.View>
  );
}

function Toast({ toast: shown }: { toast: QueuedToast }) {
  const t = useTranslations("app.ui.common");
  const { id, message, tone = "neutral" } = shown;
  const { icon: Icon, color } = tones[tone];
  const action = shown.action ?? (tone === "danger" ? { label: t("close"), onPress: () => {} } : undefined);
  useEffect(() => {
    AccessibilityInfo.announceForAccessibility(shown.message);
    const timer = setTimeout(() => toast.dismiss(shown.id), timeLeft(shown));
    return () => clearTimeout(timer);
  }, [shown]);
  const press = () => {
    action?.onPress();
    toast.dismiss(id);
  };
  return (
    <View style={styles.row} role="status" aria-live="polite">
      <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={color} aria-hidden />
      <T variant="small" color={colors.primaryForeground} style={styles.message}>
        {message}
      </T>
      {action && (
        <Pressable
          role="button"
          aria-label={action.label}
          hitSlop={8}
          onPress={press}
          style={({ pressed }) => [styles.action, pressed && styles.pressed]}
        >
          <T variant="smallStrong" color={colors.primaryLight}>
            {action.label}
          </T>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  host: {
    position: "absolute",
    inset: 0,
    justifyContent: "flex-end",
    alignItems: "center",
    paddingHorizontal: 16,
    pointerEvents: "box-none",
  },
  place: { width: "100%", maxWidth: 560, pointerEvents: "box-none" },
  below: { flexShrink: 1, pointerEvents: "none" }, // gives way where the keyboard leaves little room
  deaf: { pointerEvents: "none" }, // a second tap would run the action again
  row: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingLeft: 16,
    paddingRight: 8,
    paddingVertical: 10,
    borderRadius: radius.xl,
    borderCurve: "continuous",
    backgroundColor: colors.foreground,
    boxShadow: shadow.float,
  },
  message: { flex: 1 },
  action: { minHeight: 36, justifyContent: "center", paddingHorizontal: 10, borderRadius: radius.md },
  pressed: { backgroundColor: colors.pressedOnDark },
});
