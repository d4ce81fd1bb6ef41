import type { BottomTabBarProps } from "expo-router/js-tabs";
import Menu from "lucide-react-native/icons/menu";
import { useEffect } from "react";
import { useTranslations } from "use-intl";
import { CreateFab } from "@/shell/create/CreateFab";
import { useLabel } from "@/shell/domains/useLabel";
import { useOpenApp } from "@/shell/menu/useOpenApp";
import { menuButtonRef, setTabs, shell } from "@/shell/navigation/tabs";
import { onFirstTap, placeChanged } from "@/ui/secondTap";
import { TabBar, tabIcon } from "@/ui/TabBar";

const toggleMenu = onFirstTap(() => {
  shell.set({ menuOpen: !shell.get().menuOpen });
  placeChanged();
});

/** The tabs' bar with the Menu button among them, and the create button above. It tells the shell where one is. */
export function SpaceTabBar({ lastApp, ...props }: BottomTabBarProps & { lastApp: string | null }) {
  const t = useTranslations("app.ui.tabs");
  const say = useTranslations("app.coque.a11y");
  const label = useLabel();
  const menuOpen = shell.useValue((held) => held.menuOpen);
  const barHeight = shell.useValue((held) => held.barHeight);
  const app = useOpenApp(lastApp);
  const { state, navigation } = props;
  useEffect(() => setTabs(navigation, state), [state, navigation]);
  useEffect(() => () => setTabs(navigation, null), [navigation]);
  return (
    <>
      <CreateFab bottom={barHeight} />
      <TabBar
        {...props}
        button={{
          index: 1,
          label: t("menu"),
          accessibilityLabel: app ? say("menu", { app: label(app.labelKey) }) : t("menu"),
          icon: tabIcon(Menu),
          expanded: menuOpen,
          onPress: toggleMenu,
        }}
        buttonRef={menuButtonRef}
        onHeight={(height) => shell.set({ barHeight: height })}
      />
    </>
  );
}
