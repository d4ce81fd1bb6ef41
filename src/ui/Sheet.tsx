import X from "lucide-react-native/icons/x";
import { type ReactNode, use, useLayoutEffect, useState } from "react";
import {
  Animated,
  Keyboard,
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
import { useDeciding } from "./deciding";
import { IconButton } from "./IconButton";
import { SheetGate } from "./SheetGate";
import { forgetTouch, onFirstTap, placeChanged } from "./secondTap";
import { T } from "./T";
import { ToastHost } from "./ToastHost";
import { colors, GUTTER, radius, shadow } from "./theme";
import { useHasPassed } from "./useHasPassed";
import { useIsInFront } from "./useIsInFront";
import { useBottomInset } from "./useKeyboardShown";
import { useSheetMotion } from "./useSheetMotion";

export type SheetProps = {
  visible: boolean;
  onClose: () => void; // asked to close: the caller decides
  title: string;
  description?: string;
  footer?: ReactNode;
  scroll?: boolean;
  dismissible?: boolean;
  overAll?: boolean; // also over another screen than its own: a question that something waits for
  children?: ReactNode;
};

const TOAST_ROOM = 100; // points
const UNREAD = 400; // milliseconds after it opened: nobody can mean what lies there

/**
 * A panel that rises from the bottom edge: pickers, confirmations, small forms. From the moment it closes it takes no
 * touch. Keep what is typed in it outside of its children: they go while another screen is in front.
 */
export function Sheet(props: SheetProps) {
  const { visible, onClose, dismissible = true } = props;
  const { height } = useWindowDimensions();
  useDeciding(visible);
  const motion = useSheetMotion({ visible, travel: height / 2, onClose, dismissible });
  return motion.isMounted && <Placed {...props} motion={motion} />;
}

type MountedProps = SheetProps & { motion: ReturnType<typeof useSheetMotion> };

/** In a window above everything: only while its screen is in front, and never a new one while the gate is closed. */
function Placed(props: MountedProps) {
  const isInFront = useIsInFront() || !!props.overAll;
  const isGateOpen = use(SheetGate);
  const [wasShown, setShown] = useState(false);
  // One that was closing when its screen went away doesn't come back with it.
  const isShown = isInFront && (wasShown || (isGateOpen && props.visible));
  if (isShown !== wasShown) setShown(isShown);
  return isShown && <Panel {...props} />;
}

function Panel(props: MountedProps) {
  const { visible, title, description, footer, scroll = true, dismissible = true, children, motion } = props;
  const t = useTranslations("app.ui.common");
  const { height } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const bottom = Math.max(useBottomInset(), 12);
  const [panelHeight, setPanelHeight] = useState(0);
  const [footerHeight, setFooterHeight] = useState(0);
  const ask = onFirstTap(motion.ask);
  // It makes room only for a keyboard that rises after it.
  useLayoutEffect(() => {
    if (Keyboard.isVisible()) Keyboard.dismiss();
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: as it opens, and as it closes
  useLayoutEffect(placeChanged, [visible]);

  const Body = scroll ? ScrollView : View;
  const body = scroll
    ? { contentContainerStyle: styles.body, bounces: false, keyboardShouldPersistTaps: "handled" as const }
    : {};
  // A toast covers neither fields nor buttons: it stands over the panel, or over the footer of a tall one.
  const hasRoomAbove = height - top - panelHeight > TOAST_ROOM;
  const toastOffset = hasRoomAbove ? panelHeight : footer ? footerHeight + bottom : bottom;
  return (
    <Modal
      transparent
      visible
      animationType="none"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={() => {
        forgetTouch();
        ask();
      }}
      aria-label={title}
    >
      <KeyboardAvoidingView behavior="padding" style={[styles.window, { paddingTop: top }]}>
        <Animated.View
          style={[styles.scrim, motion.scrim]}
          aria-hidden
          onStartShouldSetResponder={() => true}
          onResponderRelease={ask}
        />
        <Animated.View
          onLayout={({ nativeEvent }) => setPanelHeight(Math.round(nativeEvent.layout.height))}
          style={[styles.panel, { maxHeight: height - top - 24, paddingBottom: bottom }, motion.panel]}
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
      {visible ? (
        <>
          <ToastHost above={toastOffset} />
          <OpeningCover />
        </>
      ) : (
        <Cover />
      )}
    </Modal>
  );
}

/** Takes the touches while the sheet closes: making each of its rows deaf would have them all drawn again. */
const Cover = () => <View style={StyleSheet.absoluteFill} collapsable={false} onStartShouldSetResponder={() => true} />;

/** Its button often rises to where the one was that opened it: a double tap there would book a payment unseen. */
const OpeningCover = () => !useHasPassed(UNREAD) && <Cover />;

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
