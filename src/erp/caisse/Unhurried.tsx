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

type UnhurriedProps = { style?: StyleProp<ViewStyle>; pause?: number; children: ReactNode }; // pause: milliseconds

/**
 * For what comes under the finger as its screen opens: the second tap of a double tap on "Encaisser" would charge the sale,
 * unseen. No touch is taken before anybody can have read the screen.
 */
export function Unhurried({ style, pause = SECOND_TAP, children }: UnhurriedProps) {
  const isRead = useHasBeenSeen(pause);
  return (
    // In a browser "auto" would take touches inside of another one that takes none yet.
    <View collapsable={false} style={[style, { pointerEvents: isRead ? undefined : "none" }]}>
      {children}
    </View>
  );
}

const GLIMPSE = 250; // milliseconds: nobody sees something and taps sooner

/**
 * For a button whose amount may come late: whoever taps in vain meanwhile taps on as it comes, and would charge it unread.
 * Whoever has waited for it is heard almost at once.
 */
export function UnhurriedOnceThere({ isThere, children }: { isThere: boolean; children: ReactNode }) {
  const [isTapping, setTapping] = useState(false);
  return (
    <View collapsable={false} onTouchStart={() => isThere || setTapping(true)}>
      <Unhurried key={String(isThere)} pause={isTapping ? SECOND_TAP : GLIMPSE}>
        {children}
      </Unhurried>
    </View>
  );
}
