import { useEffect, useState } from "react";
import { Keyboard } from "react-native";

/** Is the phone's keyboard over the lower half of the screen? */
export function useKeyboardShown(): boolean {
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    const events = [
      Keyboard.addListener("keyboardDidShow", () => setShown(true)),
      Keyboard.addListener("keyboardDidHide", () => setShown(false)),
    ];
    return () => {
      for (const event of events) event.remove();
    };
  }, []);
  return isShown;
}
