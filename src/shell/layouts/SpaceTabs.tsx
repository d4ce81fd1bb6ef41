import { useNavigation } from "expo-router";
import { Tabs } from "expo-router/js-tabs";
import type { NavigationProp, ParamListBase } from "expo-router/react-navigation";
import CalendarClock from "lucide-react-native/icons/calendar-clock";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import MessagesSquare from "lucide-react-native/icons/messages-square";
import UserRound from "lucide-react-native/icons/user-round";
import { type ReactNode, useEffect, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useAuth, useCurrentSpace } from "@/core/auth";
import { useActivitiesBadge, useChatsBadge } from "@/shell/bar/badges";
import { SpaceTabBar } from "@/shell/bar/SpaceTabBar";
import { MenuSheet } from "@/shell/menu/MenuSheet";
import { useLastApp } from "@/shell/menu/useLastApps";
import { popTabToRoot, shell } from "@/shell/navigation/tabs";
import { initialTabIcon, tabIcon } from "@/ui/TabBar";
import { CREATE_RESERVE, CreateReserveContext, TabBarInsetContext } from "@/ui/tabInsets";

/** The tabs of a space, in which most of the app lies. */
export function SpaceTabs() {
  const t = useTranslations("app.ui.tabs");
  const say = useTranslations("app.coque.a11y");
  const { principal } = useAuth();
  const chats = useChatsBadge();
  const activities = useActivitiesBadge();
  const lastApp = useLastApp();
  const isOverScreen = useIsOverScreen();
  useFreshStart();

  const name = principal?.name ?? "";
  const [initial] = name.trim(); // a whole character, whatever its length
  return (
    <TabArea lastApp={lastApp}>
      <Tabs
        screenOptions={{ headerShown: false }}
        screenListeners={closesMenu}
        backBehavior={isOverScreen ? "history" : "firstRoute"}
        tabBar={(props) => <SpaceTabBar {...props} lastApp={lastApp} />}
      >
        <Tabs.Screen
          name="(applis)"
          options={{ title: t("applis"), tabBarIcon: tabIcon(LayoutGrid), tabBarAccessibilityLabel: say("applis") }}
        />
        <Tabs.Screen
          name="(chats)"
          options={{
            title: t("chats"),
            tabBarIcon: tabIcon(MessagesSquare),
            ...(chats > 0 && {
              tabBarBadge: shortCount(chats),
              tabBarAccessibilityLabel: say("chats", { count: chats }),
            }),
          }}
        />
        <Tabs.Screen
          name="(activites)"
          options={{
            title: t("activities"),
            tabBarIcon: tabIcon(CalendarClock),
            ...(activities > 0 && {
              tabBarBadge: shortCount(activities),
              tabBarAccessibilityLabel: say("activities", { count: activities }),
            }),
          }}
        />
        <Tabs.Screen
          name="(compte)"
          options={{
            title: t("account"),
            tabBarIcon: initialTabIcon(initial?.toLocaleUpperCase(), UserRound),
            tabBarAccessibilityLabel: name ? say("account", { name }) : undefined,
          }}
        />
      </Tabs>
    </TabArea>
  );
}

const shortCount = (count: number) => (count > 99 ? "99+" : String(count));

/** With the menu open, a press on a tab closes it, and does nothing else to the tab in front. */
const closesMenu = ({ navigation }: { navigation: { isFocused(): boolean } }) => ({
  tabPress(event: { preventDefault(): void }) {
    if (!shell.get().menuOpen) return;
    shell.set({ menuOpen: false });
    if (navigation.isFocused()) event.preventDefault();
  },
});

/** The tabs with the menu over them. What changes here draws no tab anew. */
function TabArea({ lastApp, children }: { lastApp: string | null; children: ReactNode }) {
  const barHeight = shell.useValue((state) => state.barHeight);
  const menuOpen = shell.useValue((state) => state.menuOpen);
  const reserve = shell.useValue(({ createAction }) => (createAction ? CREATE_RESERVE : 0));
  return (
    <>
      <View style={styles.area} aria-hidden={menuOpen}>
        <TabBarInsetContext value={barHeight}>
          <CreateReserveContext value={reserve}>{children}</CreateReserveContext>
        </TabBarInsetContext>
      </View>
      <MenuSheet bottom={barHeight} lastApp={lastApp} />
    </>
  );
}

/** Second tabs, opened by a screen above the first ones, a half-filled form perhaps: back leads straight to it. */
function useIsOverScreen(): boolean {
  const stack = useNavigation<NavigationProp<ParamListBase>>().getState();
  const [isOver] = useState(() => (stack?.routes.filter(({ name }) => name === "(tabs)").length ?? 0) > 1);
  return isOver;
}

/** Another space: what is open in the tabs was the former one's. */
function useFreshStart(): void {
  const subdomain = useCurrentSpace().space?.subdomain;
  const last = useRef(subdomain);
  useEffect(() => {
    if (last.current === subdomain) return;
    last.current = subdomain;
    popTabToRoot("applis");
    popTabToRoot("chats");
    shell.set({ menuOpen: false });
  }, [subdomain]);
}

const styles = StyleSheet.create({ area: { flex: 1 } });
