import { useNavigation } from "expo-router";
import type { NavigationProp, ParamListBase } from "expo-router/react-navigation";
import { useEffect } from "react";
import { useAuth } from "@/core/auth";
import { openTab } from "@/shell/navigation/tabs";
import { PlainStack } from "./PlainStack";

/** Screens of the platform account. An employee, who has none, is taken to the Apps tab. */
export function AccountHolderStack() {
  const { principal } = useAuth();
  const isEmployee = principal?.kind === "space_user";
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  useEffect(() => {
    if (!isEmployee) return;
    // Where the app starts on such a screen, what lies around it is not ready before this one is.
    const turn = setTimeout(() => {
      openTab("applis", { root: true });
      // In the Account tab this stack would stay open, and empty.
      if (navigation.getState()?.routeNames.includes("compte"))
        navigation.reset({ index: 0, routes: [{ name: "compte" }] });
    });
    return () => clearTimeout(turn);
  }, [isEmployee, navigation]);
  return isEmployee ? null : <PlainStack />;
}
