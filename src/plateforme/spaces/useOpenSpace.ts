import { useTranslations } from "use-intl";
import { useCurrentSpace } from "@/core/auth";
import { refreshPrincipal } from "@/core/auth/auth";
import { useAsker } from "@/offline/useAsker";
import { openTab } from "@/shell/navigation/tabs";
import { toast } from "@/ui/toast";

/** Makes a space the one that the app works in, and shows its home. */
export function useOpenSpace(): (subdomain: string) => Promise<void> {
  const t = useTranslations("app.ui.shell");
  const { space: current, spaces, setSpace } = useCurrentSpace();
  const asker = useAsker();
  return async (subdomain) => {
    const asked = asker();
    const isIt = (one: { subdomain: string }) => one.subdomain === subdomain;
    let target = spaces.find(isIt);
    if (target?.status !== "active") {
      const principal = await refreshPrincipal().catch(() => null); // it may have opened since
      if (principal?.kind === "account") target = principal.spaces.find(isIt);
    }
    if (!asked.isInFront()) return; // they went elsewhere meanwhile
    setSpace(subdomain);
    if (target && subdomain !== current?.subdomain)
      toast.show({ message: t("switched", { name: target.companyName }), tone: "success" });
    openTab("applis", { root: true });
  };
}
