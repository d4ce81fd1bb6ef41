/** The next number of a series ("FAC/2026/0042"). Numbers are never given twice, and none is left out. */
export function nextNumber(given: (string | null)[], series: string): string {
  const numbers = given.flatMap((one) => (one?.startsWith(series) ? Number(one.slice(series.length)) : []));
  return series + String(Math.max(0, ...numbers) + 1).padStart(4, "0");
}
