import { useSyncExternalStore } from "react";
import { Keyboard } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

function follow(tell: () => void): () => void {
  const events = [Keyboard.addListener("keyboardDidShow", tell), Keyboard.addListener("keyboardDidHide", tell)];
  return () => {
    for (const event of events) event.remove();
  };
}
const isShown = () => Keyboard.isVisible();

/** Is the phone's keyboard over the lower half of the screen? */
export const useKeyboardShown = (): boolean => useSyncExternalStore(follow, isShown);

/** What the phone's own buttons take of the bottom edge: nothing while the keyboard covers them. */
export function useBottomInset(): number {
  const { bottom } = useSafeAreaInsets();
  return useKeyboardShown() ? 0 : bottom;
}
