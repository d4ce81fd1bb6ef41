import { AccessibilityInfo, type View } from "react-native";

/** Takes a screen reader to a view. */
export function focusForReader(view: View | null): void {
  if (view) AccessibilityInfo.sendAccessibilityEvent(view, "focus");
}
