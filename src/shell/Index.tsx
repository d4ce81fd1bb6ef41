import { type Href, useFocusEffect } from "expo-router";
import { useCallback } from "react";
import type { Principal } from "@/contract/mobile";
import { useAuth } from "@/core/auth";
import { type AppMode, useAppMode } from "@/core/currentSpace";
import { destinationEnAttente, oublierDestination } from "@/core/links/pendingDestination";
import { startAt } from "./navigation/links";

/** Where every start and every sign-in lands, to be sent on at once. */
export function Index() {
  const { principal } = useAuth();
  const { mode, ready } = useAppMode();
  useFocusEffect(
    // The effect runs again for each new function.
    useCallback(() => {
      if (!principal) return startAt("/bienvenue");
      if (!ready) return;
      const href = startOf(principal, mode, destinationEnAttente());
      oublierDestination();
      startAt(href);
    }, [principal, mode, ready]),
  );
  return null;
}

/** A link from outside may lead to the account's screens, which an employee doesn't have. */
function startOf(principal: Principal, mode: AppMode, destination: string | null): Href {
  if (principal.kind === "account" && destination) return destination as Href;
  if (principal.kind === "account" && principal.isTeam && mode === "team") return "/admin/tableau";
  return "/accueil";
}
