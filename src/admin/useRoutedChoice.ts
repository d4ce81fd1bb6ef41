import { useLocalSearchParams } from "expo-router";
import { useState } from "react";

/**
 * A list's filter. The address may name it ("filtre"), as the board's figures do; a chip tapped since goes before it, until
 * the address names another.
 */
export function useRoutedChoice<Value extends string>(allowed: readonly Value[], fallback: Value) {
  const { filtre } = useLocalSearchParams<{ filtre?: string }>();
  const routed = allowed.find((one) => one === filtre);
  const [tapped, setTapped] = useState<{ value: Value; under: Value | undefined }>();
  const value = tapped && tapped.under === routed ? tapped.value : (routed ?? fallback);
  return [value, (chosen: Value) => setTapped({ value: chosen, under: routed })] as const;
}
