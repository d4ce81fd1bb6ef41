import { useNavigation } from "expo-router";
import { useEffect, useRef } from "react";
import { tellTill } from "../tellTill";

/** While it is on, nothing closes the screen; `reason` says why. */
export function useStayGuard(reason?: string) {
  const navigation = useNavigation();
  const isOn = useRef(false);
  useEffect(
    () =>
      navigation.addListener("beforeRemove", (event) => {
        if (!isOn.current) return;
        event.preventDefault();
        if (reason) tellTill(reason, "neutral");
      }),
    [navigation, reason],
  );
  return {
    isOn: () => isOn.current,
    set(on: boolean) {
      isOn.current = on;
    },
  };
}
