import { type ReactNode, useEffect, useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { SECOND_TAP } from "@/ui/secondTap";

const FRAMES = 32; // milliseconds: two on a fast phone

/** Whether so many milliseconds have gone by since the component was first drawn, which a slow phone does late. */
function useHasBeenSeen(milliseconds: number): boolean {
  const [hasBeen, setBeen] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    let frame = requestAnimationFrame(() => {
      // The first one comes before the drawing, the second one after it.
      frame = requestAnimationFrame(() => {
        timer = setTimeout(() => setBeen(true), milliseconds - FRAMES);
      });
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [milliseconds]);
  return hasBeen;
}

/**
 * For what comes under the finger as its screen opens: the second tap of a double tap on "Encaisser" would charge the sale,
 * unseen. No touch is taken before anybody can have read the screen.
 */
export function Unhurried({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const isRead = useHasBeenSeen(SECOND_TAP);
  return (
    <View collapsable={false} style={[style, { pointerEvents: isRead ? "auto" : "none" }]}>
      {children}
    </View>
  );
}
