/*
 * Shows the menu as a sheet that slides over the screen and ends at the tab bar. The shared
 * menuOpen flag says whether it should be open; the motion hook turns that into animation and
 * decides how long the sheet stays mounted. Closing by button or back key sets the flag directly,
 * while the scrim and the screen reader's escape gesture go through the motion. Inside, the open
 * app decides between its own menu and the notice that there is none.
 */
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import { type Ref, useEffect, useRef } from "react";
import {
  Animated,
  BackHandler,
  KeyboardAvoidingView,
  Platform,
  StyleSheet,
  useWindowDimensions,
  type View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { domainIcon } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { menuButtonRef, shell } from "@/shell/navigation/tabs";
import { focusForReader } from "@/ui/focusForReader";
import { colors, radius, shadow } from "@/ui/theme";
import { useSheetMotion } from "@/ui/useSheetMotion";
import { DomainMenu } from "./DomainMenu";
import { MenuHead } from "./MenuHead";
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
  // The height above the tab bar; it sets both how far the sheet travels and how tall it may get.
  const space = useWindowDimensions().height - bottom;
  const motion = useSheetMotion({ visible: isOpen, travel: space / 2, onClose: close });
  const title = useRef<View>(null);
  useBackButton(isOpen);
  useReaderFocus(isOpen, title);
  // Stays below the hooks, which have to run on every render. Once the sheet is gone, what was
  // typed in the filter goes with it, and the next opening starts empty.
  if (!motion.isMounted) return null;
  // While the sheet is still closing it lets touches through, so the screen behind can be used at
  // once.
  return (
    <KeyboardAvoidingView behavior="padding" style={[styles.window, { bottom }, !isOpen && styles.deaf]}>
      <Animated.View
        style={[styles.scrim, motion.scrim]}
        aria-hidden
        onStartShouldSetResponder={() => true}
        onResponderRelease={motion.ask}
      />
      <Panel lastApp={lastApp} space={space} title={title} motion={motion} />
    </KeyboardAvoidingView>
  );
}

type PanelProps = Pick<MenuSheetProps, "lastApp"> & {
  space: number; // points above the tab bar
  title: Ref<View>;
  motion: ReturnType<typeof useSheetMotion>;
};

/**
 * A component of its own, so that looking up the app and its labels happens only while the sheet
 * is mounted.
 */
function Panel({ lastApp, space, title, motion }: PanelProps) {
  const t = useTranslations("app.ui.tabs");
  const label = useLabel();
  const insets = useSafeAreaInsets();
  const app = useOpenApp(lastApp);
  const name = app ? label(app.labelKey) : t("menu");
  // The panel takes at most 85% of the space but stays 12 points clear of the top inset. With an
  // inset of 47, a space of 700 gives min(595, 641) = 595, and a space of 300 gives min(255, 241)
  // = 241.
  return (
    <Animated.View
      role="dialog"
      aria-modal
      aria-label={name}
      onAccessibilityEscape={motion.ask}
      style={[styles.panel, { maxHeight: Math.min(0.85 * space, space - insets.top - 12) }, motion.panel]}
    >
      <MenuHead
        icon={app ? domainIcon(app) : LayoutGrid}
        title={name}
        titleRef={title}
        drag={motion.head}
        onClose={close}
      />
      {app ? <DomainMenu app={app} /> : <NoMenu />}
    </Animated.View>
  );
}

/** The phone's back button closes the menu and goes no further. */
function useBackButton(isOpen: boolean): void {
  useEffect(() => {
    if (!isOpen || Platform.OS === "web") return;
    const listening = BackHandler.addEventListener("hardwareBackPress", () => {
      close();
      // True tells the system that the press is dealt with; otherwise it would go on to the
      // handlers registered earlier.
      return true;
    });
    return () => listening.remove();
  }, [isOpen]);
}

/** To the title when the menu opens, back to its button when it closes. */
function useReaderFocus(isOpen: boolean, title: { current: View | null }): void {
  useEffect(() => {
    // A menu that is closed from the start has no cleanup to run, so the focus isn't pulled to its
    // button.
    if (!isOpen) return;
    const frame = requestAnimationFrame(() => focusForReader(title.current));
    // Runs when isOpen turns false or the sheet unmounts. Cancelling comes first, so a menu closed
    // within a frame can't still send the focus to its title.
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
});
