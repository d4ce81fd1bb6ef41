import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useRef, useState } from "react";
import { type CreateAction, shell } from "@/shell/navigation/tabs";

const claims = new Map<number, CreateAction>(); // by screen, in the order in which they began
let lastOwner = 0;
const newOwner = () => ++lastOwner;

/** Registers a screen's action, or withdraws it. The button shows the newest claim that still stands. */
export function setCreateAction(owner: number, action: CreateAction | null): void {
  if (action) claims.set(owner, action);
  else claims.delete(owner);
  shell.set({ createAction: [...claims.values()].at(-1) ?? null });
}

/** While the screen is in front, the floating button makes what it says. */
export function useCreateAction(action: (Partial<CreateAction> & Pick<CreateAction, "onPress">) | null): void {
  const [owner] = useState(newOwner);
  const latest = useRef(action);
  useEffect(() => {
    latest.current = action; // a press always runs the newest, without a new claim
  });
  const isClaimed = action !== null;
  const label = action?.label ?? "";
  const network = action?.network ?? "queue";
  useFocusEffect(
    // The effect runs again for each new function. Unlike `useIsFocused`, it draws no list anew at a change of tab.
    useCallback(() => {
      if (!isClaimed) return;
      setCreateAction(owner, { label, network, onPress: () => latest.current?.onPress() });
      return () => setCreateAction(owner, null);
    }, [owner, isClaimed, label, network]),
  );
}
