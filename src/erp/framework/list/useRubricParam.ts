import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect, useState } from "react";

/**
 * A choice that the address names, so that a menu entry or a link opens the screen on it. Read from the address once.
 * Without a name, the screen alone holds it.
 */
export function useRubricParam<V extends string>(
  name: string,
  allowed: readonly V[],
  fallback: V,
  aliases: Record<string, V> = {},
): [V, (value: V | V[]) => void] {
  const navigation = useNavigation();
  const params = useLocalSearchParams();
  const [value, setValue] = useState<V>(() => {
    const given = [params[name]].flat()[0] ?? "";
    return allowed.find((one) => one === given) ?? (Object.hasOwn(aliases, given) ? aliases[given]! : fallback);
  });
  useEffect(() => {
    if (name) navigation.setParams({ [name]: value } as never); // the router's own would reach whatever is in front
  }, [navigation, name, value]);
  return [value, (chosen) => setValue(Array.isArray(chosen) ? (chosen[0] ?? fallback) : chosen)];
}
