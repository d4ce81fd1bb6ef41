import type { GestureResponderEvent } from "react-native";
import { touchNotes } from "@/ui/secondTap";

/** A finger comes down, as the view around all screens hears of it. */
export function touchAt(x: number, y: number, at: number): void {
  const changedTouches = [{ pageX: x, pageY: y }];
  touchNotes.onTouchStart({ nativeEvent: { changedTouches, timestamp: at } } as unknown as GestureResponderEvent);
}
