import { OptionTerms } from './listing';

const YEAR_MS = 365.25 * 86_400_000;
const INTEREST_RATE = 0.04;

/** Share of a normal distribution below `x` (Abramowitz and Stegun 26.2.17, exact to 7 decimals). */
function normalShare(x: number): number {
  const t = 1 / (1 + 0.2316419 * Math.abs(x));
  const tail =
    t * (0.31938153 + t * (-0.356563782 + t * (1.781477937 + t * (-1.821255978 + t * 1.330274429)))) * density(x);
  return x >= 0 ? 1 - tail : tail;
}

function density(x: number): number {
  return Math.exp((-x * x) / 2) / Math.sqrt(2 * Math.PI);
}

/** Black-Scholes price of one unit of the underlying; from expiry on what exercising is worth. */
export function optionPrice(terms: OptionTerms, underlyingPrice: number, time: number): number {
  const { strike, isCall, volatility } = terms;
  const years = (terms.expiry - time) / YEAR_MS;
  if (years <= 0) return Math.max(0, isCall ? underlyingPrice - strike : strike - underlyingPrice);
  const deviation = volatility * Math.sqrt(years);
  const d1 = (Math.log(underlyingPrice / strike) + (INTEREST_RATE + volatility ** 2 / 2) * years) / deviation;
  const discounted = strike * Math.exp(-INTEREST_RATE * years);
  const call = underlyingPrice * normalShare(d1) - discounted * normalShare(d1 - deviation);
  return Math.max(0, isCall ? call : call - underlyingPrice + discounted);
}
