import { useRef, useState } from "react";
import type { ScrollView, View } from "react-native";
import { useReducedMotion } from "./useReducedMotion";

type Scroller = ScrollView & { getInnerViewRef(): View | null }; // its types leave it out
const ABOVE = 16; // points left free over the field

/** Brings the first field that needs a correction into view. `spot` marks a field's place, from top to bottom. */
export function useReveal() {
  const isReduced = useReducedMotion();
  const scrollRef = useRef<ScrollView>(null);
  const [spots] = useState(() => new Map<string, View>());
  const spot = (name: string) => ({
    collapsable: false,
    ref(view: View | null) {
      if (view) spots.set(name, view);
      else spots.delete(name);
    },
  });
  const reveal = (names: string[]) => {
    const scroller = scrollRef.current as Scroller | null;
    const [, view] = [...spots].find(([name]) => names.includes(name)) ?? [];
    const jump = (y: number) => scroller?.scrollTo({ y: Math.max(0, y - ABOVE), animated: !isReduced });
    const body = scroller?.getInnerViewRef();
    if (!view || !body) return jump(0);
    view.measureLayout(
      body,
      (_x, y) => jump(y),
      () => undefined,
    );
  };
  return { scrollRef, spot, reveal };
}
export type Spot = ReturnType<typeof useReveal>["spot"];
