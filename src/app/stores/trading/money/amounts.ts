import { getNumberOfDecimalPlaces, roundNumber } from '@app/core/formatting/number-text';

/** Digits of a double that survive a few sums and products. */
const RELIABLE_DIGITS = 14;
/** That a number can be written with. */
const MOST_DECIMALS = 100;

/** The number, or the one that a text holds; 0 for anything else. */
export function toNumber(value: unknown): number {
  const number = typeof value === 'number' || typeof value === 'string' ? Number(value) : 0;
  return Number.isFinite(number) ? number : 0;
}

/** Frees a sum or product from binary noise, so that 1.005 is rounded as it reads; 0 for what is no number. */
export function tidyAmount(amount: number): number {
  return Number.isFinite(amount) ? Number(amount.toPrecision(RELIABLE_DIGITS)) + 0 : 0;
}

/** As exact as the largest of the amounts: what is left where they cancel each other out has fewer digits to rely on. */
export function sumOf(amounts: readonly number[]): number {
  const total = amounts.reduce((sum, amount) => sum + amount, 0);
  const largest = amounts.reduce((most, amount) => Math.max(most, Math.abs(amount)), Math.abs(total));
  if (!Number.isFinite(largest) || largest === 0) return 0;
  const decimals = RELIABLE_DIGITS - 1 - Math.floor(Math.log10(largest));
  return Number(total.toFixed(Math.min(Math.max(decimals, 0), MOST_DECIMALS))) + 0;
}

/** A rate, a price factor or a unit size; 1 where the back end gives none. */
export function scaleOf(value: number | undefined): number {
  return value && value > 0 ? value : 1;
}

/** What an amount is in another currency. */
export function convertAmount(amount: number, rate: number | undefined): number {
  return tidyAmount(amount * scaleOf(rate));
}

/** Leads from a quoted price to the money that is asked for. */
export interface Conversion {
  /** How much of the underlying one unit stands for: the symbol's `lotSize`. */
  readonly unit?: number;
  /** Quoted units in one unit of the major currency: 1000 where shares are quoted in fils. */
  readonly priceFactor?: number;
  /** Worth of one unit of the major currency in the currency asked for. */
  readonly rate?: number;
}

export function valueAtPrice(quantity: number, price: number, { unit, priceFactor, rate }: Conversion = {}): number {
  return tidyAmount((quantity * price * scaleOf(rate) * scaleOf(unit)) / scaleOf(priceFactor));
}

/** Part of a whole in per cent, whatever the sign of the whole; 0 where there is no whole. */
export function percentageOf(part: number, whole: number): number {
  return whole === 0 ? 0 : tidyAmount((part / Math.abs(whole)) * 100);
}

export function roundAmount(amount: number, decimals: number): number {
  return Number(roundNumber(tidyAmount(amount), decimals));
}

/** Why an amount can't leave as it was typed, as the key of its text: another one would be booked than is read. */
export function amountFault(amount: number, decimals: number): 'AMOUNT_TOO_FINE' | 'NUMBER_TOO_LARGE' | undefined {
  if (amount * 10 ** decimals > Number.MAX_SAFE_INTEGER) return 'NUMBER_TOO_LARGE';
  return getNumberOfDecimalPlaces(amount) > decimals ? 'AMOUNT_TOO_FINE' : undefined;
}
