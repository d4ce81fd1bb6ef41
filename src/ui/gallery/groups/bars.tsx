/*
 * Shows the offline banner and the tab bar in their states, without a real navigator or network.
 * The banners take fixed props, each spreading a common base and changing just what it
 * demonstrates. The tab bar is live: a press goes through a hand-built navigator into local state,
 * which moves the selection on the next render.
 */
import CircleUser from "lucide-react-native/icons/circle-user";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import ListChecks from "lucide-react-native/icons/list-checks";
import Menu from "lucide-react-native/icons/menu";
import { useState } from "react";
import { Shelf } from "@/ui/gallery/Shelf";
import { OfflineBannerView } from "@/ui/OfflineBannerView";
import { Screen } from "@/ui/Screen";
import { initialTabIcon, TabBar, type TabBarProps, tabIcon } from "@/ui/TabBar";

/**
 * Spread first in each banner, so that the props written after it win.
 */
const quiet = { online: true, pending: 0, failed: 0, sending: false };
const noop = () => {};

const routes = [
  { key: "apps", name: "apps", options: { title: "Applis", tabBarIcon: tabIcon(LayoutGrid) } },
  { key: "todo", name: "todo", options: { title: "Activités", tabBarIcon: tabIcon(ListChecks), tabBarBadge: "99+" } },
  { key: "me", name: "me", options: { title: "Compte", tabBarIcon: initialTabIcon("B", CircleUser) } },
];

export default function Bars() {
  const [index, setIndex] = useState(0);
  const [isOpen, setOpen] = useState(false);
  // Carries just the parts built here, so the cast hides from the compiler any other prop the bar
  // may come to read.
  const navigator = {
    state: { routes, index },
    descriptors: Object.fromEntries(routes.map((route) => [route.key, route])),
    navigation: {
      // Answers that nobody cancelled the press, so a bar that asks goes on to navigate.
      emit: () => ({ defaultPrevented: false }),
      navigate: (name: string) => setIndex(routes.findIndex((route) => route.name === name)),
    },
    insets: { top: 0, bottom: 0, left: 0, right: 0 },
  } as unknown as TabBarProps;
  return (
    <Screen title="Bars" back>
      <Shelf name="offline">
        <OfflineBannerView {...quiet} online={false} onPending={noop} />
        <OfflineBannerView {...quiet} online={false} pending={3} onPending={noop} />
        <OfflineBannerView {...quiet} online={false} readOnly />
      </Shelf>
      <Shelf name="to review">
        <OfflineBannerView {...quiet} failed={2} onReview={noop} />
        <OfflineBannerView {...quiet} failed={1} />
      </Shelf>
      <Shelf name="sending">
        <OfflineBannerView {...quiet} sending onPending={noop} />
        <OfflineBannerView {...quiet} pending={5} />
      </Shelf>
      <Shelf name="tabs">
        <TabBar
          {...navigator}
          button={{ index: 1, label: "Menu", icon: tabIcon(Menu), expanded: isOpen, onPress: () => setOpen(!isOpen) }}
        />
      </Shelf>
    </Screen>
  );
}
