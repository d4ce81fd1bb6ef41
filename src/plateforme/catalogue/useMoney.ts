import { useFormatter } from "use-intl";
import { cdfOf } from "@/contract/catalogue";
import { narrowSymbol } from "@/ui/useMoneyFormat";

/** Prices on the catalogue's rows: whole dollars, or what they are in francs. */
export function useMoney() {
  const format = useFormatter();
  return {
    usd: (amount: number) =>
      narrowSymbol(
        format.number(amount, {
          style: "currency",
          currency: "USD",
          currencyDisplay: "narrowSymbol",
          minimumFractionDigits: 0,
          maximumFractionDigits: 0,
        }),
      ),
    cdf: (usd: number) =>
      format.number(cdfOf(usd), {
        style: "currency",
        currency: "CDF",
        currencyDisplay: "code",
        minimumFractionDigits: 0,
        maximumFractionDigits: 0,
      }),
  };
}
