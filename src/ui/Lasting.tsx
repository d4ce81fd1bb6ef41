import { type ReactNode, useEffect, useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { sinceTouch } from "./secondTap";
import { useIsInFront } from "./useIsInFront";

const PATIENCE = 4000; // milliseconds; most weak moments of a network are over by then
const AT_REST = 1000; // since the last touch: nobody is about to tap

type LastingProps = {
  children: ReactNode; // false, null: it has gone
  fromStart?: boolean; // false: not even on a screen that opens with it
  comesUnseen?: boolean; // at once on a screen that lies beneath others: whoever comes back finds it there
  stage?: string; // it has to last anew when this changes
  style?: StyleProp<ViewStyle>;
};

/**
 * A notice over buttons or rows that comes and goes by itself, with the network. It would push them from under the finger:
 * so it comes once it has lasted, its room goes as late, and neither while somebody taps. On a screen that lies beneath
 * others the room goes at once: whoever comes back would see it close.
 */
export function Lasting({ children, fromStart = true, comesUnseen, stage, style }: LastingProps) {
  const isThere = !!children;
  const [hasRoom, setRoom] = useState(isThere && fromStart);
  const [height, setHeight] = useState(0);
  const isSeen = useIsInFront();
  if (hasRoom !== isThere && !isSeen && (hasRoom || comesUnseen)) setRoom(isThere);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new stage begins the wait anew
  useEffect(() => {
    if (isThere === hasRoom) return;
    const settle = () => {
      const wait = AT_REST - sinceTouch();
      if (wait > 0) timer = setTimeout(settle, wait);
      else setRoom(isThere);
    };
    let timer = setTimeout(settle, PATIENCE);
    return () => clearTimeout(timer);
  }, [isThere, hasRoom, stage]);
  if (!hasRoom) return null;
  return (
    <View
      style={[{ minHeight: height }, style]}
      onLayout={({ nativeEvent }) => setHeight(Math.round(nativeEvent.layout.height))}
    >
      {children}
    </View>
  );
}
