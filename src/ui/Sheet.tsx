import X from "lucide-react-native/icons/x";
import { type ReactNode, useState } from "react";
import {
  Animated,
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
import { colors, GUTTER, radius, shadow } from "./theme";
import { useSheetMotion } from "./useSheetMotion";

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

const TOAST_ROOM = 100; // points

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
  const [panelHeight, setPanelHeight] = useState(0);
  const [footerHeight, setFooterHeight] = useState(0);
  const motion = useSheetMotion({ visible, travel: height / 2, onClose, dismissible });
  const { isMounted, ask } = motion;
  if (!isMounted) return null;

  const Body = scroll ? ScrollView : View;
  const body = scroll
    ? { contentContainerStyle: styles.body, bounces: false, keyboardShouldPersistTaps: "handled" as const }
    : {};
  const bottom = Math.max(insets.bottom, 12);
  // A toast covers neither fields nor buttons: it stands over the panel, or over the footer of a tall one.
  const hasRoomAbove = height - insets.top - panelHeight > TOAST_ROOM;
  const toastOffset = hasRoomAbove ? panelHeight : footer ? footerHeight + bottom : bottom;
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
      <KeyboardAvoidingView behavior="padding" style={styles.window}>
        <Animated.View
          style={[styles.scrim, motion.scrim]}
          aria-hidden
          onStartShouldSetResponder={() => true}
          onResponderRelease={ask}
        />
        <Animated.View
          onLayout={({ nativeEvent }) => setPanelHeight(Math.round(nativeEvent.layout.height))}
          style={[styles.panel, { maxHeight: height - insets.top - 24, paddingBottom: bottom }, motion.panel]}
        >
          <View style={styles.head} {...motion.head}>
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
      {/* While it closes, a cover takes the touches: making each of its rows deaf would have them all drawn again. */}
      {visible ? (
        <ToastHost above={toastOffset} />
      ) : (
        <View style={StyleSheet.absoluteFill} collapsable={false} onStartShouldSetResponder={() => true} />
      )}
    </Modal>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1, justifyContent: "flex-end", pointerEvents: "box-none" },
  scrim: { position: "absolute", inset: 0, backgroundColor: colors.scrim },
  panel: {
    width: "100%",
    maxWidth: 640,
    flexShrink: 1, // to what the keyboard leaves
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
