import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { carteMvPresente } from "@/contract/card";
import { type AppSlug, cdfOf, quote } from "@/contract/catalogue";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

/** What the space would cost a month with these apps, in a sentence. */
export function useEstimate(space: AdminSpace): (apps: AppSlug[]) => string {
  const t = useTranslations("erp.admin.space");
  const offer = useTranslations("admin.space")("mvOffer");
  const { format } = useMoneyFormat();
  const isFree = carteMvPresente(space);
  return (apps) => {
    const usd = isFree ? 0 : quote({ solution: space.solution, apps }).monthlyUsd;
    const text = t("addAfter", { amount: format(usd, "USD"), cdf: format(cdfOf(usd), "CDF") });
    return isFree ? `${text} ${offer}.` : text;
  };
}
