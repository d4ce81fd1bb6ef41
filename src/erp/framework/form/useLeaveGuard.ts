import { useNavigation } from "expo-router";
import type { NavigationAction } from "expo-router/react-navigation";
import { useEffect, useRef, useState } from "react";

const OWN_WAY = ["GO_BACK", "POP"];

/** Keeps a person from losing what was typed. `freeToGo`: whoever goes back by themselves isn't asked. */
export function useLeaveGuard(dirty: boolean, freeToGo = false) {
  const navigation = useNavigation();
  const isAllowed = useRef(false);
  const [held, setHeld] = useState<NavigationAction>();
  useEffect(() => {
    if (!dirty) return;
    isAllowed.current = false;
    return navigation.addListener("beforeRemove", (event) => {
      if (isAllowed.current || (freeToGo && OWN_WAY.includes(event.data.action.type))) return;
      event.preventDefault();
      setHeld(event.data.action as NavigationAction);
    });
  }, [dirty, freeToGo, navigation]);
  return {
    isAsking: held !== undefined,
    allow() {
      isAllowed.current = true;
    },
    confirm() {
      isAllowed.current = true;
      if (held) navigation.dispatch(held);
      setHeld(undefined);
    },
    stay: () => setHeld(undefined),
  };
}
