import X from "lucide-react-native/icons/x";
import { type ReactNode, useEffect, useState } from "react";
import {
  Animated,
  Easing,
  KeyboardAvoidingView,
  Modal,
  Platform,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { IconButton } from "./IconButton";
import { T } from "./T";
import { ToastHost } from "./ToastHost";
import { colors, GUTTER, motion, radius, shadow, spacing } from "./theme";
import { useDragDown } from "./useDragDown";
import { useReducedMotion } from "./useReducedMotion";

export type SheetProps = {
  visible: boolean;
  onClose: () => void; // asked to close: the caller decides
  title: string;
  description?: string;
  footer?: ReactNode;
  scroll?: boolean;
  dismissible?: boolean;
  children?: ReactNode;
};

const FAR = 96; // points: a drag that asks to close
const QUICK = 900; // points a second: a flick that does

const slide = (value: Animated.Value, toValue: number, isEntering: boolean) =>
  Animated.timing(value, {
    toValue,
    duration: isEntering ? motion.base : motion.fast,
    easing: isEntering ? Easing.out(Easing.cubic) : Easing.in(Easing.cubic),
    useNativeDriver: Platform.OS !== "web",
  });

/** A panel that rises from the bottom edge: pickers, confirmations, small forms. From the moment it closes it takes no touch. */
export function Sheet({
  visible,
  onClose,
  title,
  description,
  footer,
  scroll = true,
  dismissible = true,
  children,
}: SheetProps) {
  const t = useTranslations("app.ui.common");
  const { height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const isReduced = useReducedMotion();
  const [isMounted, setMounted] = useState(visible);
  const [progress] = useState(() => new Animated.Value(0));
  const [drag] = useState(() => new Animated.Value(0));
  const [footerHeight, setFooterHeight] = useState(0);
  if (visible && !isMounted) setMounted(true);
  useEffect(() => {
    if (visible) drag.setValue(0);
    slide(progress, visible ? 1 : 0, visible).start(({ finished }) => {
      if (finished && !visible) setMounted(false);
    });
  }, [visible, progress, drag]);

  const ask = () => {
    if (dismissible && visible) onClose();
  };
  const head = useDragDown(
    dismissible && visible,
    (distance) => drag.setValue(distance),
    (distance, speed) => {
      if (distance > FAR || speed > QUICK) ask();
      else slide(drag, 0, true).start();
    },
  );
  if (!isMounted) return null;

  const rise = progress.interpolate({ inputRange: [0, 1], outputRange: [height / 2, 0] });
  const Body = scroll ? ScrollView : View;
  const body = scroll
    ? { contentContainerStyle: styles.body, bounces: false, keyboardShouldPersistTaps: "handled" as const }
    : {};
  return (
    <Modal
      transparent
      visible
      animationType="none"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={ask}
      aria-label={title}
    >
      <KeyboardAvoidingView behavior="padding" style={[styles.window, !visible && styles.deaf]}>
        <Animated.View
          style={[styles.scrim, { opacity: progress }]}
          aria-hidden
          onStartShouldSetResponder={() => true}
          onResponderRelease={ask}
        />
        <Animated.View
          style={[
            styles.panel,
            { maxHeight: height - insets.top - 24, paddingBottom: Math.max(insets.bottom, 12) },
            isReduced
              ? { opacity: progress, transform: [{ translateY: drag }] }
              : { transform: [{ translateY: Animated.add(rise, drag) }] },
          ]}
        >
          <View style={styles.head} {...head}>
            <View style={styles.handle} />
            <View style={styles.titleRow}>
              <View style={styles.titles}>
                <T variant="heading" role="heading">
                  {title}
                </T>
                {description && (
                  <T variant="small" color={colors.inkSoft}>
                    {description}
                  </T>
                )}
              </View>
              {dismissible && <IconButton icon={X} label={t("close")} variant="ghost" onPress={ask} />}
            </View>
          </View>
          <Body style={scroll ? styles.scroll : styles.body} {...body}>
            {children}
          </Body>
          {footer && (
            <View
              style={styles.footer}
              onLayout={({ nativeEvent }) => setFooterHeight(Math.round(nativeEvent.layout.height))}
            >
              {footer}
            </View>
          )}
        </Animated.View>
      </KeyboardAvoidingView>
      {visible && <ToastHost above={footer ? footerHeight + insets.bottom : insets.bottom + spacing.sm} />}
    </Modal>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1, justifyContent: "flex-end", pointerEvents: "box-none" },
  deaf: { pointerEvents: "none" },
  scrim: { position: "absolute", inset: 0, backgroundColor: colors.scrim },
  panel: {
    width: "100%",
    maxWidth: 640,
    alignSelf: "center",
    backgroundColor: colors.card,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    borderCurve: "continuous",
    boxShadow: shadow.sheet,
  },
  // the browser must leave the drag to us
  head: {
    paddingTop: 8,
    paddingLeft: GUTTER + 4,
    paddingRight: 8,
    ...(Platform.OS === "web" && ({ touchAction: "none", userSelect: "none" } as object)),
  },
  handle: {
    width: 36,
    height: 4,
    marginLeft: -12,
    marginBottom: 4,
    alignSelf: "center",
    borderRadius: 2,
    backgroundColor: colors.input,
  },
  titleRow: { minHeight: 56, flexDirection: "row", alignItems: "center", gap: 8 },
  titles: { flex: 1, paddingVertical: 6, gap: 2 },
  scroll: { flexShrink: 1 },
  body: { paddingHorizontal: GUTTER + 4, paddingTop: 4, paddingBottom: 16, gap: 12 },
  footer: {
    paddingHorizontal: GUTTER + 4,
    paddingTop: 12,
    gap: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
  },
});
