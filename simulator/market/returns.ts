const TRADING_DAYS_A_YEAR = 252;

/** Change from each close to the next: 0.01 is 1 %. */
export function changesOf(closes: readonly number[]): readonly number[] {
  return closes.slice(1).map((close, index) => close / (closes[index] ?? close) - 1);
}

/** All changes after one another. */
export function growthOf(changes: readonly number[]): number {
  return changes.reduce((growth, change) => growth * (1 + change), 1) - 1;
}

/** Deviation of daily changes, scaled to a year. */
export function yearlyRisk(changes: readonly number[]): number {
  if (changes.length === 0) return 0;
  const mean = changes.reduce((sum, change) => sum + change, 0) / changes.length;
  const variance = changes.reduce((sum, change) => sum + (change - mean) ** 2, 0) / changes.length;
  return Math.sqrt(variance * TRADING_DAYS_A_YEAR);
}
