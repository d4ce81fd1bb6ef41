import { NavigationContext } from "expo-router/react-navigation";
import { use, useSyncExternalStore } from "react";

/** Does the screen that this belongs to lie in front? What belongs to none always does. */
export function useIsInFront(): boolean {
  const screen = use(NavigationContext);
  const follow = (tell: () => void) => {
    const undo = [screen?.addListener("focus", tell), screen?.addListener("blur", tell)];
    return () => {
      for (const stop of undo) stop?.();
    };
  };
  return useSyncExternalStore(follow, () => screen?.isFocused() ?? true);
}
