import { useTranslations } from "use-intl";

/** The texts that manifests and apps name by a whole key, put together, which no compiler can check. */
export function useLabel(): (key: string) => string {
  return useTranslations() as unknown as (key: string) => string;
}
