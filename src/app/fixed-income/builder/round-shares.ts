const SCALE = 100;

/**
 * Per cent to two decimals that still add up, to what they did or to the given total: the largest remainders are rounded
 * up. Three thirds are 33.34, 33.33 and 33.33.
 */
export function roundShares(shares: readonly number[], total = sum(shares)): readonly number[] {
  // A share of 0.07 is 7.000000000000001 hundredths.
  const exact = shares.map(share => Number((share * SCALE).toFixed(6)));
  const whole = exact.map(Math.floor);
  const missing = Math.round(Number((total * SCALE).toFixed(6))) - sum(whole);
  const raised = new Set(
    exact
      .map((part, index) => ({ index, remainder: part - Math.floor(part) }))
      .sort((one, other) => other.remainder - one.remainder)
      .slice(0, missing)
      .map(({ index }) => index),
  );
  return whole.map((part, index) => (part + (raised.has(index) ? 1 : 0)) / SCALE);
}

/** Cash stands beside holdings, sectors and countries: rounded by itself, it is the same everywhere. */
export function roundBesideCash(weights: readonly number[], cashIndex: number): readonly number[] {
  const cash = weights[cashIndex];
  if (cash === undefined) return roundShares(weights);
  const rounded = Number(cash.toFixed(2));
  const total = Number(sum(weights).toFixed(2)) - rounded;
  return roundShares(weights.toSpliced(cashIndex, 1), total).toSpliced(cashIndex, 0, rounded);
}

function sum(parts: readonly number[]): number {
  return parts.reduce((total, part) => total + part, 0);
}
