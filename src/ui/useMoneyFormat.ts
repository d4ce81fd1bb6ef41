import { useFormatter, useTranslations } from "use-intl";
import type { Money } from "@/contract/fields";

/** Narrow spaces between digits differ from phone to phone, and some faces lack them. */
export const evenSpaces = (text: string) => text.replace(/[\u202f\u2009]/g, "\u00a0");

/** "12 $" for "12 $US": Android's engine takes the narrow symbol as an option, and writes the ordinary one. */
export const narrowSymbol = (text: string) => text.replace(/[A-Z]+([$£¥])|([$£¥])[A-Z]+/g, "$1$2");

/** Nothing has no sign: a credit of 0, or what is left over from a sum of fractions, would be written "-0,00 $". */
const unsignedZero = (value: number, decimals: number) => (Math.abs(value) * 10 ** decimals < 0.5 ? 0 : value);

/** How amounts are written: francs whole, other currencies with their sign and two decimals. */
export function useMoneyFormat() {
  const t = useTranslations("app.ui.money");
  const formatter = useFormatter();
  const number = (value: number, decimals = 2) =>
    evenSpaces(formatter.number(unsignedZero(value, decimals), { maximumFractionDigits: decimals }));
  const format = (amount: number, currency: string) => {
    if (currency === "CDF") return t("fc", { amount: number(amount, 0) });
    const options = { style: "currency", currency, currencyDisplay: "narrowSymbol" } as const;
    const digits = { minimumFractionDigits: 2, maximumFractionDigits: 2 };
    return evenSpaces(narrowSymbol(formatter.number(unsignedZero(amount, 2), { ...options, ...digits })));
  };
  const about = ({ amount, currency }: Money) => t("cdf", { amount: format(amount, currency) });
  return {
    format,
    about, // "≈ 12 $": the same in another currency
    /** Quantities and counts beside amounts. */
    number,
    /** What an amount in another currency is worth in francs, where that is known. */
    cdf: (money: Money | null | undefined): string | undefined =>
      typeof money?.amountCdf !== "number" || money.currency === "CDF"
        ? undefined
        : about({ amount: money.amountCdf, currency: "CDF" }),
  };
}
