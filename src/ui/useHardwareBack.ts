import { useIsFocused } from "expo-router/react-navigation";
import { useEffect, useEffectEvent } from "react";
import { BackHandler } from "react-native";

/** Android's back button, while this screen is in front. False: it leaves the screen, as ever. */
export function useHardwareBack(goBack: () => boolean): void {
  const isFocused = useIsFocused();
  const onPress = useEffectEvent(goBack);
  useEffect(() => {
    if (!isFocused) return;
    const pressed = BackHandler.addEventListener("hardwareBackPress", () => onPress());
    return () => pressed.remove();
  }, [isFocused]);
}
