/*
 * Turns weights by code into the parts of a ring chart. Codes are first sorted and grouped, then
 * all the weights are rounded in one go, so that the shown numbers add up. The rounding is told
 * which part is liquid cash.
 */
import { Share } from '@app/widget-framework/charts/shares.component';
import { percentText } from '@app/core/formatting/number-text';
import { roundBesideCash } from '../round-shares';

export const LIQUID_CASH = '1001';
export const CASH_EQUIVALENT = '1000';
/**
 * Counts neither cash nor what is already labelled as others.
 */
const SHOWN = 5;

interface BreakdownTexts {
  readonly nameOf: (code: string) => string;
  readonly others: string;
}

interface Part {
  /** Of cash it is known. */
  readonly code?: string;
  readonly label: string;
  readonly weight: number;
  readonly note?: string;
  readonly isRest?: boolean;
}

/** The weights of codes as parts of a ring: the five heaviest and all cash by name, everything else together. */
export function breakdownShares(
  breakdown: Readonly<Record<string, number>>,
  { nameOf, others }: BreakdownTexts,
): readonly Share[] {
  // Sorting is stable, so equal weights stay in the order of their codes: with 11 each, 15 comes
  // before 20 and 25.
  const parts = Object.entries(breakdown)
    .sort(([one], [other]) => Number(one) - Number(other))
    .map(([code, weight]) => ({ code, label: nameOf(code), weight }))
    .sort((one, other) => other.weight - one.weight);
  const isCash = ({ code }: { readonly code: string }) => code === LIQUID_CASH || code === CASH_EQUIVALENT;
  const heaviest = new Set(parts.filter(part => !isCash(part) && part.label !== others).slice(0, SHOWN));
  // Filtering the sorted parts, instead of joining two lists, keeps cash at its place by weight.
  const shown = parts.filter(part => isCash(part) || heaviest.has(part));
  const rest = parts.filter(part => !shown.includes(part)).reduce((sum, { weight }) => sum + weight, 0);
  // Others goes last whatever its weight, and is left out when nothing remains for it.
  return sharesOf([...shown, ...(rest > 0 ? [{ label: others, weight: rest, isRest: true }] : [])]);
}

/** Rounded so that the legend adds up. */
export function sharesOf(parts: readonly Part[]): readonly Share[] {
  const weights = roundBesideCash(
    parts.map(({ weight }) => weight),
    parts.findIndex(({ code }) => code === LIQUID_CASH),
  );
  return parts.map(({ label, note, isRest }, index) => {
    const value = weights[index] ?? 0;
    return { label, value, text: percentText(value), note, isRest };
  });
}
