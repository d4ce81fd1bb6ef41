import { type Href, router, useFocusEffect, useNavigation } from "expo-router";
import { useCallback } from "react";

/** For an address without a screen of its own: one screen back in its stack, else the given address in its place. */
export function useLeaveTo(href: Href, isReady = true): void {
  const navigation = useNavigation();
  useFocusEffect(
    // The effect runs again for each new function.
    useCallback(() => {
      if (!isReady) return;
      if ((navigation.getState()?.index ?? 0) > 0) navigation.goBack();
      else router.replace(href);
    }, [navigation, href, isReady]),
  );
}
