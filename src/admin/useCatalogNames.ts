import { useTranslations } from "use-intl";
import { isSolutionSlug } from "@/contract/catalogue";
import { useAppName } from "@/plateforme/useAppName";

/** Names of apps and trades. One that has left the catalogue is called by its slug. */
export function useCatalogNames() {
  const t = useTranslations("catalog");
  const appName = useAppName();
  return {
    appName,
    appNames: (slugs: readonly string[]): string => slugs.map(appName).join(", "),
    solutionName: (slug: string | null): string => (isSolutionSlug(slug) ? t(`solutions.${slug}.name`) : (slug ?? "")),
  };
}
