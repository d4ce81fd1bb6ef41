import { type ReactNode, useEffect, useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { steadyNow } from "@/core/steadyNow";
import { SECOND_TAP } from "./secondTap";
import { useIsInFront } from "./useIsInFront";
import { CALM, whenAtRest } from "./whenAtRest";

type CalmNoticesProps = {
  /** Another id for what takes another height. `isAsked`: it answers a tap, and comes at once. */
  notices: { id: string; isAsked?: boolean; notice: ReactNode }[];
  style?: StyleProp<ViewStyle>;
};

/**
 * Notices over buttons, which nothing may push from under the finger: one that is no longer true goes at once, but its room
 * goes, and the next one comes, only while nobody taps, or on a screen that lies beneath others.
 */
export function CalmNotices({ notices, style }: CalmNoticesProps) {
  const now = notices.map(({ id }) => id).join();
  const [settled, setSettled] = useState(now);
  const [height, setHeight] = useState(0);
  const [openedAt] = useState(steadyNow);
  const isSeen = useIsInFront();
  const settle = () => {
    setSettled(now);
    setHeight(0);
  };
  if (now !== settled && !isSeen) settle();
  const isOpening = () => steadyNow() - openedAt < SECOND_TAP; // nobody can have aimed at anything yet
  // biome-ignore lint/correctness/useExhaustiveDependencies: it settles as things are by then
  useEffect(() => (now === settled ? undefined : whenAtRest(settle, 0, isOpening() ? 0 : CALM)), [now, settled]);
  const shown = notices.filter(({ id, isAsked }) => isAsked || settled.split(",").includes(id));
  if (!shown.length && !height) return null;
  return (
    <View
      key={settled}
      style={[{ minHeight: height }, style]}
      onLayout={({ nativeEvent }) => setHeight(Math.round(nativeEvent.layout.height))}
    >
      {shown.map(({ notice }) => notice)}
    </View>
  );
}
