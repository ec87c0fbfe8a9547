/** A whole number of the smallest unit of a currency: 250 is 0.250 KWD and 2.50 USD. */
export type Minor = number;

const DIGITS: ReadonlyMap<string, number> = new Map([
  ['KWD', 3],
  ['BHD', 3],
  ['OMR', 3],
  ['JOD', 3],
  ['JPY', 0],
]);

interface Fraction {
  readonly numerator: bigint;
  readonly denominator: bigint;
}

function digitsOf(currency: string): number {
  return DIGITS.get(currency) ?? 2;
}

/** The decimal digits of a number as written, so that 0.1 is a tenth and not its nearest binary number. */
function fraction(value: number): Fraction {
  const [mantissa = '0', exponent = '0'] = String(value).split('e');
  const [whole = '0', decimals = ''] = mantissa.split('.');
  const shift = Number(exponent) - decimals.length;
  const numerator = BigInt(whole + decimals);
  return shift >= 0
    ? { numerator: numerator * 10n ** BigInt(shift), denominator: 1n }
    : { numerator, denominator: 10n ** BigInt(-shift) };
}

function roundHalfAway(numerator: bigint, denominator: bigint): number {
  const negative = numerator < 0n !== denominator < 0n;
  const [top, bottom] = [numerator < 0n ? -numerator : numerator, denominator < 0n ? -denominator : denominator];
  const rounded = (top * 2n + bottom) / (bottom * 2n);
  return Number(negative ? -rounded : rounded);
}

/**
 * The product of the factors over the divisors as an amount of the currency: exact until the one rounding at the end,
 * half away from zero.
 */
export function amountOf(currency: string, factors: readonly number[], divisors: readonly number[] = []): Minor {
  let numerator = 10n ** BigInt(digitsOf(currency));
  let denominator = 1n;
  for (const factor of factors) {
    const part = fraction(factor);
    numerator *= part.numerator;
    denominator *= part.denominator;
  }
  for (const divisor of divisors) {
    const part = fraction(divisor);
    numerator *= part.denominator;
    denominator *= part.numerator;
  }
  return denominator === 0n ? 0 : roundHalfAway(numerator, denominator);
}

/** The part of an amount that falls to a part of the quantity it stands for. */
export function portion(amount: Minor, part: number, whole: number): Minor {
  if (whole === 0) return 0;
  const [top, bottom] = [fraction(part), fraction(whole)];
  return roundHalfAway(BigInt(amount) * top.numerator * bottom.denominator, top.denominator * bottom.numerator);
}

/** The amount in the major currency, as it travels. */
export function major(amount: Minor, currency: string): number {
  return amount / 10 ** digitsOf(currency) + 0;
}

/** The amount in another currency; `rate` is what one unit of `from` is worth in `to`. */
export function convert(amount: Minor, from: string, to: string, rate: number): Minor {
  return from === to ? amount : amountOf(to, [major(amount, from), rate]);
}

/** What an instrument's quantity costs at a quoted price, in the currency that it settles in. */
export interface Priced {
  readonly settlementCurrency: string;
  readonly multiplier: number;
  readonly priceFactor: number;
}

export function valueOf(instrument: Priced, quantity: number, price: number): Minor {
  return amountOf(instrument.settlementCurrency, [quantity, instrument.multiplier, price], [instrument.priceFactor]);
}

/** A unit price or average without binary noise. */
export function tidy(value: number): number {
  return Number(value.toPrecision(12));
}

/** Sums decimal quantities without binary noise; crypto and fractional shares have up to eight digits. */
export function addQuantities(...quantities: readonly number[]): number {
  return Number(quantities.reduce((sum, quantity) => sum + quantity, 0).toFixed(8));
}
