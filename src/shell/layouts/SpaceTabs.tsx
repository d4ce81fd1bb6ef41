import { useNavigation } from "expo-router";
import { type BottomTabBarProps, Tabs } from "expo-router/js-tabs";
import type { NavigationProp, ParamListBase } from "expo-router/react-navigation";
import CalendarClock from "lucide-react-native/icons/calendar-clock";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import MessagesSquare from "lucide-react-native/icons/messages-square";
import UserRound from "lucide-react-native/icons/user-round";
import { useEffect } from "react";
import { useTranslations } from "use-intl";
import { shell } from "@/shell/navigation/tabs";
import { TabBar, tabIcon } from "@/ui/TabBar";
import { TabBarInsetContext } from "@/ui/tabInsets";

/** The tabs of a space, in which most of the app lies. */
export function SpaceTabs() {
  const t = useTranslations("app.ui.tabs");
  const barHeight = shell.useValue((state) => state.barHeight);
  const outerNav = useNavigation<NavigationProp<ParamListBase>>();
  useEffect(() => {
    shell.set({ outerNav });
    return () => {
      if (shell.get().outerNav === outerNav) shell.set({ outerNav: null });
    };
  }, [outerNav]);
  return (
    <TabBarInsetContext value={barHeight}>
      <Tabs screenOptions={{ headerShown: false }} tabBar={(props) => <SpaceTabBar {...props} />}>
        <Tabs.Screen name="(applis)" options={{ title: t("applis"), tabBarIcon: tabIcon(LayoutGrid) }} />
        <Tabs.Screen name="(chats)" options={{ title: t("chats"), tabBarIcon: tabIcon(MessagesSquare) }} />
        <Tabs.Screen name="(activites)" options={{ title: t("activities"), tabBarIcon: tabIcon(CalendarClock) }} />
        <Tabs.Screen name="(compte)" options={{ title: t("account"), tabBarIcon: tabIcon(UserRound) }} />
      </Tabs>
    </TabBarInsetContext>
  );
}

function SpaceTabBar(props: BottomTabBarProps) {
  const { state, navigation } = props;
  useEffect(() => shell.set({ tabsNav: { state, navigation } }), [state, navigation]);
  useEffect(
    () => () => {
      // Tabs that have taken this one's place hold the store already.
      if (shell.get().tabsNav?.navigation === navigation) shell.set({ tabsNav: null, menuOpen: false });
    },
    [navigation],
  );
  return <TabBar {...props} onHeight={(barHeight) => shell.set({ barHeight })} />;
}
