import type { View } from "react-native";

export function focusForReader(view: View | null): void {
  (view as unknown as HTMLElement | null)?.focus({ preventScroll: true });
}
