import { type Href, useFocusEffect, useNavigation } from "expo-router";
import { useCallback } from "react";
import type { Principal } from "@/contract/mobile";
import { useAuth } from "@/core/auth";
import { type AppMode, useAppMode } from "@/core/currentSpace";
import { destinationEnAttente, oublierDestination } from "@/core/links/pendingDestination";
import { startAt } from "./navigation/links";

/** `presentation`: of the app, to whoever is new on this phone. Known once `ready`. */
type IndexProps = { presentation: { ready: boolean; show: boolean } };

/** Where every start and every sign-in lands, to be sent on at once. */
export function Index({ presentation }: IndexProps) {
  const { principal } = useAuth();
  const { mode, ready } = useAppMode();
  const isReady = ready && presentation.ready;
  const isNew = presentation.show;
  const navigation = useNavigation();
  useFocusEffect(
    // The effect runs again for each new function.
    useCallback(() => {
      if (!principal) return void startAt("/bienvenue");
      if (!isReady) return;
      const href = startOf(principal, mode, destinationEnAttente(), isNew);
      oublierDestination();
      if (!startAt(href)) navigation.goBack(); // a link came over a half-filled form, which asks before it goes
    }, [principal, mode, isReady, isNew, navigation]),
  );
  return null;
}

/** A link from outside may lead to the account's screens, which an employee doesn't have. */
function startOf(principal: Principal, mode: AppMode, destination: string | null, isNew: boolean): Href {
  if (destination) return principal.kind === "account" ? (destination as Href) : "/accueil";
  if (isNew) return "/presentation";
  if (principal.kind === "account" && principal.isTeam && mode === "team") return "/admin/tableau";
  return "/accueil";
}
