import { createContext, type ReactNode, use, useEffect, useState } from "react";
import type { Principal, SpaceSummary } from "@/contract/mobile";
import { useAuth } from "@/core/auth/AuthProvider";
import { forgetAtSignOut } from "@/core/auth/forgetAtSignOut";
import { localStore } from "@/core/localStore";

/** The platform team's console, or the work in one space. */
export type AppMode = "team" | "space";
/** What one person last chose. */
export type WorkspacePreferences = { space?: string; mode?: AppMode };

/** `fixed`: an employee works in the one space of the session. */
type Workspace = {
  space: SpaceSummary | null;
  spaces: SpaceSummary[];
  fixed: boolean;
  mode: AppMode;
  canSwitch: boolean;
};
export type CurrentSpace = Workspace & {
  setSpace(subdomain: string): void;
  setMode(mode: AppMode): void;
  /** What the person last chose has been read. */
  ready: boolean;
};

const storeKey = (principalKey: string) => `tembra.workspace.${principalKey}`;
forgetAtSignOut(storeKey);

/** The space that was chosen, while it is still theirs; else the first that is open. */
const spaceOf = (spaces: SpaceSummary[], chosen?: string) =>
  spaces.find(({ subdomain }) => subdomain === chosen) ??
  spaces.find(({ status }) => status === "active") ??
  spaces[0] ??
  null;

export function workspaceOf(principal: Principal | null, preferences: WorkspacePreferences = {}): Workspace {
  if (!principal) return { space: null, spaces: [], fixed: false, mode: "space", canSwitch: false };
  if (principal.kind === "space_user") {
    const { space } = principal;
    return { space, spaces: [space], fixed: true, mode: "space", canSwitch: false };
  }
  const { spaces, isTeam } = principal;
  const mode: AppMode = isTeam ? (preferences.mode ?? "team") : "space";
  return {
    space: spaceOf(spaces, preferences.space),
    spaces,
    fixed: false,
    mode,
    canSwitch: isTeam && spaces.length > 0,
  };
}

const CurrentSpaceContext = createContext<CurrentSpace>({
  ...workspaceOf(null),
  setSpace: () => {},
  setMode: () => {},
  ready: false,
});

/** The space that the person works in, and those to choose from. */
export function useCurrentSpace(): Pick<CurrentSpace, "space" | "spaces" | "fixed" | "setSpace" | "ready"> {
  const { space, spaces, fixed, setSpace, ready } = use(CurrentSpaceContext);
  return { space, spaces, fixed, setSpace, ready };
}

export function useAppMode(): Pick<CurrentSpace, "mode" | "canSwitch" | "setMode" | "ready"> {
  const { mode, canSwitch, setMode, ready } = use(CurrentSpaceContext);
  return { mode, canSwitch, setMode, ready };
}

export function CurrentSpaceProvider({ children }: { children: ReactNode }) {
  const { principal, principalKey } = useAuth();
  const [preferences, change] = usePreferences(principalKey);
  const choose = (choice: WorkspacePreferences) => {
    if (principal?.kind === "account") change(choice);
  };
  const value: CurrentSpace = {
    ...workspaceOf(principal, preferences),
    setSpace: (space) => choose({ space }),
    setMode: (mode) => choose({ mode }),
    ready: !principal || preferences !== undefined,
  };
  return <CurrentSpaceContext value={value}>{children}</CurrentSpaceContext>;
}

/** Undefined until this person's are read. */
function usePreferences(principalKey: string | null) {
  const [held, setHeld] = useState<{ of: string; preferences: WorkspacePreferences }>();
  useEffect(() => {
    if (principalKey === null) return;
    let isCurrent = true;
    void localStore.getJSON<WorkspacePreferences>(storeKey(principalKey)).then((read) => {
      // a choice made meanwhile goes before what was read
      if (isCurrent) setHeld((now) => (now?.of === principalKey ? now : { of: principalKey, preferences: read ?? {} }));
    });
    return () => {
      isCurrent = false;
      setHeld(undefined);
    };
  }, [principalKey]);
  const preferences = held?.of === principalKey ? held?.preferences : undefined;
  const change = (choice: WorkspacePreferences) => {
    if (principalKey === null) return;
    const next = { ...preferences, ...choice };
    setHeld({ of: principalKey, preferences: next });
    void localStore.setJSON(storeKey(principalKey), next);
  };
  return [preferences, change] as const;
}
