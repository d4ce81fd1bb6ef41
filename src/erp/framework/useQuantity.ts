import { useFormatter } from "use-intl";

/** Numbers of pieces, hours and the like: no more digits than there are. */
export function useQuantity() {
  const format = useFormatter();
  return (value: number, digits = 2): string =>
    format.number(value, { maximumFractionDigits: digits }).replace(/[\u2009\u202f]/g, "\u00a0");
}
