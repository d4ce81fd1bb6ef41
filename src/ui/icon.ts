import type { ComponentType } from "react";

/** A line icon: `import Package from "lucide-react-native/icons/package"`, never from the package's root. */
export type Icon = ComponentType<{
  size?: number;
  color?: string;
  strokeWidth?: number;
  "aria-hidden"?: boolean;
}>;
