import { type ReactNode, useEffect, useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { useIsInFront } from "./useIsInFront";
import { whenAtRest } from "./whenAtRest";

const PATIENCE = 4000; // milliseconds; most weak moments of a network are over by then

type LastingProps = {
  children: ReactNode; // false, null: it has gone
  fromStart?: boolean; // false: not even on a screen that opens with it
  stage?: string; // it has to last anew when this changes
  style?: StyleProp<ViewStyle>;
};

/**
 * A notice over buttons or rows that comes and goes by itself, with the network. It would push them from under the finger:
 * so it comes once it has lasted, its room goes as late, and neither while somebody taps. On a screen that lies beneath
 * others the room goes at once: whoever comes back would see it close.
 */
export function Lasting({ children, fromStart = true, stage, style }: LastingProps) {
  const isThere = !!children;
  const [hasRoom, setRoom] = useState(isThere && fromStart);
  const [height, setHeight] = useState(0);
  const isSeen = useIsInFront();
  if (hasRoom && !isThere && !isSeen) setRoom(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new stage begins the wait anew
  useEffect(() => {
    if (isThere === hasRoom) return;
    return whenAtRest(() => setRoom(isThere), PATIENCE);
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
