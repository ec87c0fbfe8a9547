/**
 * Per cent to so many decimals that still add up to what they did: the largest remainders are rounded up. Three thirds
 * are 33.34, 33.33 and 33.33.
 */
export function roundShares(shares: readonly number[], decimals = 2): readonly number[] {
  const scale = 10 ** decimals;
  // A share of 0.07 is 7.000000000000001 hundredths.
  const exact = shares.map(share => Number((share * scale).toFixed(6)));
  const whole = exact.map(Math.floor);
  const sum = (parts: readonly number[]) => parts.reduce((total, part) => total + part, 0);
  const missing = Math.round(sum(exact)) - sum(whole);
  const raised = new Set(
    exact
      .map((part, index) => ({ index, remainder: part - Math.floor(part) }))
      .sort((one, other) => other.remainder - one.remainder)
      .slice(0, missing)
      .map(({ index }) => index),
  );
  return whole.map((part, index) => (part + (raised.has(index) ? 1 : 0)) / scale);
}
