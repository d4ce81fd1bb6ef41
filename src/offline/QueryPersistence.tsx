import { IsRestoringProvider, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useEffect, useState } from "react";
import { onSignOut, sessions } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";
import { queryStore } from "./queryClient";

/** Raise it when stored data changes its form: what older versions stored is then dropped. */
export const CACHE_SCHEMA = 7;
const FORMER_CACHE_KEY = "tembra.cache"; // earlier versions kept everything under one key

/** Marks every stored entry with its owner, so that nobody is shown another person's data. */
export const cacheBuster = (principalKey: string): string => `${principalKey}:v${CACHE_SCHEMA}`;

// Whoever is signed in again by then has a store of their own, which dropped what isn't theirs.
onSignOut("after", () => (sessions.current() ? undefined : queryStore.clear()));

/** Gives the signed-in person the data of their last visit back, and keeps it stored. Screens ask nothing until it is there. */
export function QueryPersistence({ principalKey, children }: { principalKey: string | null; children: ReactNode }) {
  const client = useQueryClient();
  const [restoredKey, setRestoredKey] = useState<string | null>(null);

  useEffect(() => void localStore.remove(FORMER_CACHE_KEY), []);

  useEffect(() => {
    if (principalKey === null) return;
    let isCurrent = true;
    let stop = () => queryStore.close();
    void queryStore
      .restore(client, cacheBuster(principalKey))
      .catch(() => console.warn("[cache] relecture impossible, cache ignoré pour ce lancement"))
      .then(() => {
        if (!isCurrent) return;
        stop = queryStore.subscribe(client);
        setRestoredKey(principalKey);
      });
    return () => {
      isCurrent = false;
      stop();
      setRestoredKey(null);
    };
  }, [principalKey, client]);

  return (
    <IsRestoringProvider value={principalKey !== null && restoredKey !== principalKey}>{children}</IsRestoringProvider>
  );
}
