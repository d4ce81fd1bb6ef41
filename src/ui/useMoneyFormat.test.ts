import { renderHook } from "@testing-library/react-native";
import type { Locale } from "@/messages";
import { withTexts } from "./testing/withTexts";
import { useMoneyFormat } from "./useMoneyFormat";

const formatIn = (locale: Locale) => renderHook(() => useMoneyFormat(), { wrapper: withTexts(locale) }).result.current;

test("amounts are written the same way on every phone", () => {
  const fr = formatIn("fr");
  const en = formatIn("en");
  const amounts = [
    [1234.5, "USD"],
    [0, "EUR"],
    [2849999.6, "CDF"],
  ] as const;
  expect(amounts.map(([amount, currency]) => fr.format(amount, currency))).toEqual([
    "1\u00a0234,50\u00a0$",
    "0,00\u00a0€",
    "2\u00a0850\u00a0000\u00a0FC",
  ]);
  expect(amounts.map(([amount, currency]) => en.format(amount, currency))).toEqual([
    "$1,234.50",
    "€0.00",
    "2,850,000\u00a0FC",
  ]);
  expect([fr.number(1234.567), fr.number(2.5, 0), fr.number(3)]).toEqual(["1\u00a0234,57", "3", "3"]);
});

test("an engine that knows no narrow symbols, as Android's, writes the same", () => {
  const { NumberFormat } = Intl;
  const wide = (locale: string, options: Intl.NumberFormatOptions) =>
    new NumberFormat(locale, { ...options, currencyDisplay: "symbol" });
  const engine = jest.spyOn(Intl, "NumberFormat").mockImplementation(wide as never);
  const written = (["fr", "en"] as const).map((locale) => {
    const { format } = formatIn(locale);
    return ["USD", "GBP", "CAD", "XAF"].map((currency) => format(12.5, currency));
  });
  engine.mockRestore();
  expect(written).toEqual([
    ["12,50\u00a0$", "12,50\u00a0£", "12,50\u00a0$", "12,50\u00a0FCFA"],
    ["$12.50", "£12.50", "$12.50", "FCFA\u00a012.50"],
  ]);
});

test("nothing has no sign", () => {
  const { format, number } = formatIn("fr");
  expect([format(-0, "USD"), format(0.3 - 0.1 - 0.2, "USD"), format(-0.4, "CDF"), number(-0)]).toEqual([
    "0,00\u00a0$",
    "0,00\u00a0$",
    "0\u00a0FC",
    "0",
  ]);
  expect(format(-0.01, "USD")).toBe("-0,01\u00a0$");
});

test("francs stand beside another currency alone, and only where the rate is known", () => {
  const { cdf } = formatIn("fr");
  expect(cdf({ amount: 10, currency: "USD", amountCdf: 28500 })).toBe("≈ 28\u00a0500\u00a0FC");
  expect(cdf({ amount: 0, currency: "USD", amountCdf: 0 })).toBe("≈ 0\u00a0FC");
  expect([
    cdf({ amount: 10, currency: "USD" }),
    cdf({ amount: 10, currency: "CDF", amountCdf: 10 }),
    cdf(null),
  ]).toEqual([undefined, undefined, undefined]);
});
