import type { QueryClient } from "@tanstack/react-query";
import { createContext, type ReactNode, use, useEffect } from "react";
import type { Principal } from "@/contract/mobile";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { achever, connecter } from "./accountSignIn";
import { type AuthState, authState, refreshPrincipal, signInSpace, signOut, startAuth } from "./auth";
import type { IssueConnexion, RetourConnexion } from "./signInReturn";
import type { SpaceCredentials } from "./spaceSession";

type AuthActions = {
  /** In the browser; `register` opens the provider's registration page. Fails when it can't begin. */
  signInAccount(options?: { register?: boolean }): Promise<IssueConnexion>;
  /** An answer of the browser that came as a link. */
  completeAccountSignIn(retour: RetourConnexion): Promise<IssueConnexion>;
  signInSpace(credentials: SpaceCredentials): Promise<Principal>;
  signOut(): Promise<void>;
  refreshPrincipal(): Promise<Principal | null>;
};

const absent = () => Promise.reject(new Error("AuthProvider absent"));
const AuthContext = createContext<AuthActions>({
  signInAccount: absent,
  completeAccountSignIn: absent,
  signInSpace: absent,
  signOut: absent,
  refreshPrincipal: absent,
});

/** Who is signed in, and how to change that. */
export function useAuth(): AuthState & AuthActions {
  return { ...authState.useValue((state) => state), ...use(AuthContext) };
}

let isStarted = false; // once for the run of the app, whatever is mounted again

/** Reads the stored session. Called above the language's provider, neither read waits for the other. */
export function useAuthStart(queryClient: QueryClient): void {
  useEffect(() => {
    if (isStarted) return;
    isStarted = true;
    void startAuth(() => queryClient.clear());
  }, [queryClient]);
}

export function AuthProvider({ children }: { children: ReactNode }) {
  const { locale } = useLocaleSetting();
  const actions: AuthActions = {
    signInAccount: (options) =>
      connecter({ ...options, locale, estConnecte: () => authState.get().status === "signedIn" }),
    completeAccountSignIn: achever,
    signInSpace: (credentials) => signInSpace(credentials, locale),
    signOut,
    refreshPrincipal,
  };
  return <AuthContext value={actions}>{children}</AuthContext>;
}
