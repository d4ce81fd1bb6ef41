import { useNavigationContainerRef } from "expo-router";
import { useEffect } from "react";
import { placeChanged } from "@/ui/secondTap";

type Route = { key: string }; // the router's own type knows none

/** Whatever brings another screen to the front: a tile, a tab, a step back, an answer. */
export function useScreenChanges(): void {
  const container = useNavigationContainerRef();
  useEffect(() => {
    let shown: string | undefined;
    return container.addListener("state", () => {
      const route = container.getCurrentRoute() as Route | undefined;
      if (route?.key !== shown) placeChanged();
      shown = route?.key;
    });
  }, [container]);
}
