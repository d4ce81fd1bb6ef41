/** The next number of a series ("FAC/2026/0042"). None is given twice, and none is left out. */
export function nextNumber(given: (string | null)[], series: string): string {
  let last = 0;
  for (const number of given)
    if (number?.startsWith(series)) last = Math.max(last, Number(number.slice(series.length)));
  return series + String(last + 1).padStart(4, "0");
}
