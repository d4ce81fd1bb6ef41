import { useTranslations } from "use-intl";
import { isAppSlug, isSolutionSlug } from "@/contract/catalogue";

/** Names of apps and trades. One that has left the catalogue is called by its slug. */
export function useCatalogNames() {
  const t = useTranslations("catalog");
  const appName = (slug: string): string => (isAppSlug(slug) ? t(`apps.${slug}.name`) : slug);
  return {
    appName,
    appNames: (slugs: readonly string[]): string => slugs.map(appName).join(", "),
    solutionName: (slug: string | null): string => (isSolutionSlug(slug) ? t(`solutions.${slug}.name`) : (slug ?? "")),
  };
}
