import type { ComponentType } from "react";
import type { StyleProp, ViewStyle } from "react-native";

/** A line icon: `import Package from "lucide-react-native/icons/package"`, never from the package's root. */
export type Icon = ComponentType<{
  size?: number;
  color?: string;
  strokeWidth?: number;
  style?: StyleProp<ViewStyle>;
  "aria-hidden"?: boolean;
}>;
