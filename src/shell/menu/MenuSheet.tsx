import LayoutGrid from "lucide-react-native/icons/layout-grid";
import X from "lucide-react-native/icons/x";
import { type ReactNode, type Ref, useEffect, useRef } from "react";
import {
  Animated,
  BackHandler,
  KeyboardAvoidingView,
  Platform,
  StyleSheet,
  useWindowDimensions,
  View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { domainIcon } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { menuButtonRef, shell } from "@/shell/navigation/tabs";
import { focusForReader } from "@/ui/focusForReader";
import { IconButton } from "@/ui/IconButton";
import type { Icon } from "@/ui/icon";
import { T } from "@/ui/T";
import { colors, GUTTER, ICON_STROKE, iconSize, radius, shadow, spacing } from "@/ui/theme";
import { useSheetMotion } from "@/ui/useSheetMotion";
import { DomainMenu } from "./DomainMenu";
import { NoMenu } from "./NoMenu";
import { useOpenApp } from "./useOpenApp";

const close = () => shell.set({ menuOpen: false });

type MenuSheetProps = {
  bottom: number; // the tab bar's height: it stays in view and in use
  lastApp: string | null;
};

/** The sections of the domain that one works in, over the screen and above the tab bar. */
export function MenuSheet({ bottom, lastApp }: MenuSheetProps) {
  const isOpen = shell.useValue(({ menuOpen }) => menuOpen);
  const space = useWindowDimensions().height - bottom;
  const insets = useSafeAreaInsets();
  const motion = useSheetMotion({ visible: isOpen, travel: space / 2, onClose: close });
  const title = useRef<View>(null);
  useBackButton(isOpen);
  useReaderFocus(isOpen, title);
  if (!motion.isMounted) return null;
  return (
    <KeyboardAvoidingView behavior="padding" style={[styles.window, { bottom }, !isOpen && styles.deaf]}>
      <Animated.View
        style={[styles.scrim, motion.scrim]}
        aria-hidden
        onStartShouldSetResponder={() => true}
        onResponderRelease={motion.ask}
      />
      <Animated.View
        role="dialog"
        aria-modal
        onAccessibilityEscape={motion.ask}
        style={[styles.panel, { maxHeight: Math.min(0.85 * space, space - insets.top - 12) }, motion.panel]}
      >
        <Menu lastApp={lastApp} title={title} head={motion.head} />
      </Animated.View>
    </KeyboardAvoidingView>
  );
}

type MenuProps = Pick<MenuSheetProps, "lastApp"> & { title: Ref<View>; head: object };

function Menu({ lastApp, title, head }: MenuProps) {
  const t = useTranslations("app.ui.tabs");
  const label = useLabel();
  const app = useOpenApp(lastApp);
  return (
    <>
      <Head
        icon={app ? domainIcon(app) : LayoutGrid}
        title={app ? label(app.labelKey) : t("menu")}
        titleRef={title}
        drag={head}
      />
      {app ? <DomainMenu app={app} /> : <NoMenu />}
    </>
  );
}

type HeadProps = { icon: Icon; title: string; titleRef: Ref<View>; drag: object };

function Head({ icon: Icon, title, titleRef, drag }: HeadProps): ReactNode {
  const t = useTranslations("app.coque.menu");
  return (
    <View style={styles.head} {...drag}>
      <View style={styles.handle} />
      <View style={styles.titleRow}>
        <View style={styles.tile} aria-hidden>
          <Icon size={iconSize.lg} strokeWidth={ICON_STROKE} color={colors.primary} />
        </View>
        <View ref={titleRef} role="heading" accessible tabIndex={-1} style={styles.title}>
          <T variant="heading" numberOfLines={2}>
            {title}
          </T>
        </View>
        <IconButton icon={X} label={t("close")} variant="ghost" onPress={close} />
      </View>
    </View>
  );
}

/** The phone's back button closes the menu and goes no further. */
function useBackButton(isOpen: boolean): void {
  useEffect(() => {
    if (!isOpen || Platform.OS === "web") return;
    const listening = BackHandler.addEventListener("hardwareBackPress", () => {
      close();
      return true;
    });
    return () => listening.remove();
  }, [isOpen]);
}

/** To the title when the menu opens, back to its button when it closes. */
function useReaderFocus(isOpen: boolean, title: { current: View | null }): void {
  useEffect(() => {
    if (!isOpen) return;
    const frame = requestAnimationFrame(() => focusForReader(title.current));
    return () => {
      cancelAnimationFrame(frame);
      requestAnimationFrame(() => focusForReader(menuButtonRef.current));
    };
  }, [isOpen, title]);
}

const styles = StyleSheet.create({
  window: { position: "absolute", top: 0, left: 0, right: 0, justifyContent: "flex-end", overflow: "hidden" },
  deaf: { pointerEvents: "none" },
  scrim: { position: "absolute", inset: 0, backgroundColor: colors.scrim },
  panel: {
    width: "100%",
    maxWidth: 560,
    flexShrink: 1,
    alignSelf: "center",
    backgroundColor: colors.card,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    borderCurve: "continuous",
    boxShadow: shadow.sheet,
  },
  // the browser must leave the drag to us
  head: {
    paddingTop: spacing.sm,
    paddingLeft: GUTTER,
    paddingRight: spacing.sm,
    ...(Platform.OS === "web" && ({ touchAction: "none", userSelect: "none" } as object)),
  },
  handle: { width: 36, height: 4, alignSelf: "center", borderRadius: 2, backgroundColor: colors.input },
  titleRow: { minHeight: 56, flexDirection: "row", alignItems: "center", gap: spacing.md },
  tile: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.tile,
  },
  title: { flex: 1 },
});
