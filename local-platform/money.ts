import { type Money, money } from "../src/contract/fields";
import type { Space } from "./people";

/** Those that a space works in, as its currency field offers them. */
export const CURRENCIES = ["USD", "CDF"].map((code, index) => ({ id: index + 1, writeDate: "", code }));

/** To the cent, halves up; the tiny addition makes up for halves that binary fractions miss (1.005). */
export const cents = (amount: number) => Math.round(amount * 100 + 1e-7) / 100;
export const sum = <T>(rows: T[], amount: (row: T) => number) =>
  cents(rows.reduce((total, row) => total + amount(row), 0));

/** In the space's currency unless another one is named; dollars also in francs. */
export const moneyIn = ({ currency, cdfRate }: Space, amount: number, own = currency): Money =>
  money(cents(amount), own, cdfRate);

/** Between dollars and francs, at the space's rate. */
export function converted({ cdfRate }: Space, amount: number, from: string, to: string) {
  if (from === to) return amount;
  return cents(to === "CDF" ? amount * cdfRate : amount / cdfRate);
}
