/*
 * Words the options of a corporate action for a holder, before he chooses and in a list
 * afterwards. Both texts take the amount from the same helper, so they show the same sum in the
 * instrument's settlement currency.
 */
import { major, valueOf } from '../accounts/money';
import type { Instrument } from '../market/instrument';
import type { CorporateAction, ElectionOption } from '../market/market';

/**
 * Decimals by currency; those not named here get 2, so 1.5 reads 1.500 KWD but 1.50 USD.
 */
const DIGITS: Readonly<Record<string, number>> = { KWD: 3 };
const FILS = 'KWF';

/** What a holder of so many shares reads of an option: with money, also how much it is. */
export function describeOption(
  option: ElectionOption,
  { dividendAmount }: CorporateAction,
  instrument: Instrument,
  shares: number,
): string {
  if (option.price !== undefined) return `${option.name} at ${quotedText(instrument, option.price)}`;
  // The dividend belongs to the default option; the others show their name alone.
  if (!option.isDefault || dividendAmount === undefined) return option.name;
  const perShare = quotedText(instrument, dividendAmount);
  return `${option.name}, ${perShare} a share: ${sumText(instrument, shares, dividendAmount)}`;
}

/** The same in a list, once it is chosen. */
export function nameChoice(
  { isDefault, name }: ElectionOption,
  { dividendAmount }: CorporateAction,
  instrument: Instrument,
  shares: number,
): string {
  return isDefault && dividendAmount !== undefined ? sumText(instrument, shares, dividendAmount) : name;
}

function sumText(instrument: Instrument, shares: number, price: number): string {
  const { settlementCurrency: currency } = instrument;
  return `${major(valueOf(instrument, shares, price), currency).toFixed(DIGITS[currency] ?? 2)} ${currency}`;
}

function quotedText(instrument: Instrument, price: number): string {
  // Prices in fils are shown as they are quoted, without turning them into the settlement
  // currency. Elsewhere a multiplier of 1 keeps the text at the price of a single unit.
  return instrument.currency === FILS ? `${price} fils` : sumText({ ...instrument, multiplier: 1 }, 1, price);
}
