import { useLocale, useTranslations } from "use-intl";
import type { CaissePaymentMethod } from "@/contract/caisse";

/** The kind of a payment method, where its own name doesn't say it already. */
export function useKindLabel() {
  const t = useTranslations("erp.caisse.payment.kinds");
  const locale = useLocale();
  return ({ name, kind }: Pick<CaissePaymentMethod, "name" | "kind">): string | undefined => {
    if (!t.has(kind)) return undefined; // a newer platform may have other kinds
    const label = t(kind);
    return name.toLocaleLowerCase(locale).includes(label.toLocaleLowerCase(locale)) ? undefined : label;
  };
}
