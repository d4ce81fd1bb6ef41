import { type NamespaceKeys, type NestedKeyOf, useTranslations } from "use-intl";
import type { Texts } from "@/messages";

/** A group of texts, by its path: "erp.contacts.list". */
export type TextGroup = NamespaceKeys<Texts, NestedKeyOf<Texts>>;
type Values = Record<string, string | number>;

/**
 * Texts that the framework looks up by names it puts together ("errors.name_required"), which no compiler can check.
 * A text that isn't there gives undefined.
 */
export type GroupText = ReturnType<typeof useGroupTexts>;
export function useGroupTexts(group: TextGroup) {
  const t = useTranslations(group);
  const text = t as unknown as (key: string, values?: Values) => string;
  return (key: string, values?: Values): string | undefined =>
    t.has(key as never) && typeof t.raw(key as never) === "string" ? text(key, values) : undefined;
}
