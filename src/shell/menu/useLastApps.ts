import { useEffect, useState } from "react";
import { useAuth, useCurrentSpace } from "@/core/auth";
import { localStore } from "@/core/localStore";
import { shell, topOfTab } from "@/shell/navigation/tabs";
import { domainOfTop } from "./openApp";

type LastApps = Record<string, string>; // space → domain

/** It outlives a sign-out: who comes back finds the menu as it was. */
const storeKey = (principalKey: string) => `tembra.shell.lastApp.${principalKey}`;

/** The domain that the person used last in each space. */
export function useLastApps() {
  const { principalKey } = useAuth();
  const [held, setHeld] = useState<{ of: string; apps: LastApps }>();
  useEffect(() => {
    if (principalKey === null) return;
    let isCurrent = true;
    void localStore.getJSON<LastApps>(storeKey(principalKey)).then((apps) => {
      if (isCurrent) setHeld({ of: principalKey, apps: apps ?? {} });
    });
    return () => {
      isCurrent = false;
    };
  }, [principalKey]);

  const apps = principalKey !== null && held?.of === principalKey ? held.apps : null;
  return {
    lastApp: (space: string): string | null => apps?.[space] ?? null,
    /** Does nothing until the former ones are read. */
    remember(space: string, domain: string): void {
      if (principalKey === null || !apps || apps[space] === domain) return;
      const next = { ...apps, [space]: domain };
      setHeld({ of: principalKey, apps: next });
      void localStore.setJSON(storeKey(principalKey), next);
    },
  };
}

/** Of the current space, kept up as one moves through the Apps tab. */
export function useLastApp(): string | null {
  const { space } = useCurrentSpace();
  const { lastApp, remember } = useLastApps();
  const subdomain = space?.status === "active" ? space.subdomain : "";
  const shown = shell.useValue(({ tabsNav }) => {
    const top = topOfTab("applis", tabsNav);
    return top?.params.space === subdomain ? domainOfTop(top) : null; // right after a change of space, the former one's still shows
  });
  useEffect(() => {
    if (subdomain && shown) remember(subdomain, shown);
  }, [subdomain, shown, remember]);
  return subdomain ? lastApp(subdomain) : null;
}
