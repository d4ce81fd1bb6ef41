import { useTranslations } from "use-intl";

type Labels = { (key: string): string; has(key: string): boolean };

/**
 * The texts that manifests and apps name by a whole key, put together, which no compiler can check. The platform may have
 * an app that this build doesn't know: it is called by its slug.
 */
export function useLabel(): (key: string) => string {
  const t = useTranslations() as unknown as Labels;
  return (key) => (t.has(key) ? t(key) : (/^catalog\.apps\.([^.]+)/.exec(key)?.[1] ?? key));
}
