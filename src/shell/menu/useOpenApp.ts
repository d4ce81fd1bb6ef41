import { useCurrentSpace } from "@/core/auth";
import { useErpContext } from "@/erp/framework/space";
import type { DomainManifest } from "@/shell/domains/manifests";
import { availableDomains } from "@/shell/domains/registry";
import { currentTab, shell, topOfTab } from "@/shell/navigation/tabs";
import { resolveOpenApp } from "./openApp";

/** The domain that the menu is about. `lastApp`: the one last used in the current space. */
export function useOpenApp(lastApp: string | null): DomainManifest | null {
  const { space } = useCurrentSpace();
  const isOpen = space?.status === "active";
  const { data } = useErpContext(isOpen ? space.subdomain : "");
  const available = data ? availableDomains(data) : null;
  return shell.useValue(({ tabsNav }) =>
    isOpen ? resolveOpenApp(currentTab(tabsNav) === "applis", topOfTab("applis", tabsNav), lastApp, available) : null,
  );
}
