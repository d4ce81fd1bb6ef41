import { Tabs } from "expo-router/js-tabs";
import Building2 from "lucide-react-native/icons/building-2";
import Gauge from "lucide-react-native/icons/gauge";
import Inbox from "lucide-react-native/icons/inbox";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import UserRound from "lucide-react-native/icons/user-round";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { TabBar, tabIcon } from "@/ui/TabBar";
import { TabBarInsetContext } from "@/ui/tabInsets";

/** The tabs of the platform team's console. */
export function TeamTabs() {
  const t = useTranslations("app.ui.tabs");
  const [barHeight, setBarHeight] = useState(0);
  return (
    <TabBarInsetContext value={barHeight}>
      <Tabs screenOptions={{ headerShown: false }} tabBar={(props) => <TabBar {...props} onHeight={setBarHeight} />}>
        <Tabs.Screen name="tableau" options={{ title: t("board"), tabBarIcon: tabIcon(Gauge) }} />
        <Tabs.Screen name="incidents" options={{ title: t("incidents"), tabBarIcon: tabIcon(LifeBuoy) }} />
        <Tabs.Screen name="demandes" options={{ title: t("requests"), tabBarIcon: tabIcon(Inbox) }} />
        <Tabs.Screen name="espaces" options={{ title: t("spaces"), tabBarIcon: tabIcon(Building2) }} />
        <Tabs.Screen name="compte" options={{ title: t("account"), tabBarIcon: tabIcon(UserRound) }} />
      </Tabs>
    </TabBarInsetContext>
  );
}
