import { useTranslations } from "use-intl";
import type { Money } from "@/contract/fields";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

/** What a drawer's gap means: even, short or over by so much. */
export function useGapText() {
  const t = useTranslations("erp.caisse.sessions");
  const { format } = useMoneyFormat();
  return ({ amount, currency }: Pick<Money, "amount" | "currency">): string =>
    amount === 0 ? t("even") : t(amount < 0 ? "short" : "over", { amount: format(Math.abs(amount), currency) });
}
