import { type Href, router, useLocalSearchParams } from "expo-router";
import { useRef } from "react";
import type { Principal } from "@/contract/mobile";
import { useAppMode, useAuth } from "@/core/auth";
import { goBack } from "@/ui/Screen";
import { EmployeePresentation } from "./EmployeePresentation";
import { EntrepreneurPresentation } from "./EntrepreneurPresentation";
import { profileOf } from "./gate";
import { markOnboardingSeen } from "./seen";
import { TeamPresentation } from "./TeamPresentation";

/** Where the last page leads: to a screen, and to another on top of it. */
export type PresentationExit = { to: Href; above?: Href };
export type ProfileProps<Who = Principal> = {
  principal: Who;
  leave: (exit?: PresentationExit) => void;
  initialPage: number;
};

const SECOND_TAP = 400; // milliseconds

/** What the app is and does, once for each person who signs in on this phone. */
export function OnboardingScreen() {
  const { principal } = useAuth();
  return principal ? <Presentation principal={principal} /> : null;
}

function Presentation({ principal }: { principal: Principal }) {
  const { revoir, page } = useLocalSearchParams<{ revoir?: string; page?: string }>();
  const { mode } = useAppMode();
  const profile = profileOf(principal);
  const home: Href = profile === "team" && mode === "team" ? "/admin/tableau" : "/accueil";
  const isLeaving = useRef(false);
  const leave = async (exit?: PresentationExit) => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    // It takes the second tap of a double tap itself: the screen beneath has a button at that place.
    await Promise.all([markOnboardingSeen(principal), new Promise((done) => setTimeout(done, SECOND_TAP))]);
    if (revoir === "1" && !exit) return goBack();
    if (revoir === "1" && exit?.above) return router.replace(exit.above);
    router.dismissTo(exit?.to ?? home);
    if (exit?.above) router.push(exit.above);
  };
  const shared = { leave: (exit?: PresentationExit) => void leave(exit), initialPage: Number(page) || 0 };
  if (principal.kind === "space_user") return <EmployeePresentation principal={principal} {...shared} />;
  return profile === "team" ? (
    <TeamPresentation {...shared} />
  ) : (
    <EntrepreneurPresentation principal={principal} {...shared} />
  );
}
