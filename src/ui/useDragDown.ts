import { useRef } from "react";
import type { GestureResponderEvent } from "react-native";
import { steadyNow } from "@/core/steadyNow";

const SLOP = 8; // points down before the drag begins
const REST = 80; // milliseconds without a move: the finger rested, and has no speed

/** Handlers for a view that can be dragged downwards: the distance while it moves, and the speed (points a second) at its end. */
export function useDragDown(
  enabled: boolean,
  onMove: (distance: number) => void,
  onEnd: (distance: number, speed: number) => void,
) {
  const finger = useRef({ from: 0, y: 0, at: 0, speed: 0 });
  const distance = () => Math.max(0, finger.current.y - finger.current.from);
  return {
    onStartShouldSetResponderCapture({ nativeEvent: { pageY } }: GestureResponderEvent) {
      finger.current = { from: pageY, y: pageY, at: steadyNow(), speed: 0 };
      return false;
    },
    onMoveShouldSetResponder: ({ nativeEvent: { pageY } }: GestureResponderEvent) =>
      enabled && pageY - finger.current.from > SLOP,
    onResponderTerminationRequest: () => false,
    onResponderMove({ nativeEvent: { pageY } }: GestureResponderEvent) {
      const now = steadyNow();
      const { from, y, at } = finger.current;
      finger.current = { from, y: pageY, at: now, speed: (1000 * (pageY - y)) / Math.max(1, now - at) };
      onMove(distance());
    },
    onResponderRelease: () => onEnd(distance(), steadyNow() - finger.current.at < REST ? finger.current.speed : 0),
    onResponderTerminate: () => onEnd(0, 0),
  };
}
