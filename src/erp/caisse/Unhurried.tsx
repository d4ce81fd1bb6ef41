import type { ReactNode } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { SECOND_TAP } from "@/ui/secondTap";
import { useHasPassed } from "@/ui/useHasPassed";

/**
 * For what comes under the finger as its screen opens: the second tap of a double tap on "Encaisser" would charge the sale,
 * unseen. No touch is taken before anybody can have read the screen.
 */
export function Unhurried({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const isRead = useHasPassed(SECOND_TAP);
  return (
    <View collapsable={false} style={[style, { pointerEvents: isRead ? "auto" : "none" }]}>
      {children}
    </View>
  );
}
