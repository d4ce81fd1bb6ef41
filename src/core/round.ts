/** Halves go up. */
export function round(value: number, digits: number): number {
  const unit = 10 ** digits;
  return Math.round(value * unit) / unit;
}

/** An amount, without what adding and sharing leave behind its cents: 0.1 and 0.2 are 0.3. */
export const cents = (amount: number): number => round(amount, 2);
