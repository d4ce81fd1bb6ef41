import type { ViewStyle } from "react-native";
import { colors, radius } from "./theme";

/** The look that cards, lists, tiles and placeholders share. */
export const surface: ViewStyle = {
  backgroundColor: colors.card,
  borderWidth: 1,
  borderColor: colors.border,
  borderRadius: radius.xl,
  borderCurve: "continuous",
};
