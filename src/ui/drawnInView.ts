import { Platform, type ViewStyle } from "react-native";

/**
 * For each of many rows that scroll outside a `List`. A browser lays out and paints them all at every change, unless it
 * may leave out those that nobody sees; Android does so by itself. `height`: of a row that has not been seen yet.
 */
export const drawnInView = (height: number): ViewStyle =>
  Platform.OS === "web" ? ({ contentVisibility: "auto", containIntrinsicHeight: `auto ${height}px` } as object) : {};
