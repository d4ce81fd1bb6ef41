import { useTranslations } from "use-intl";
import { isAppSlug } from "@/contract/catalogue";

/** Names the apps of a space. The platform may have one that this build doesn't know: it is called by its slug. */
export function useAppName(): (slug: string) => string {
  const t = useTranslations("catalog.apps");
  return (slug) => (isAppSlug(slug) ? t(`${slug}.name`) : slug);
}
