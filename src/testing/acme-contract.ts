import { OptionType } from '@protocol/codes/options';

const DAY_MS = 86_400_000;
const FRIDAY = 5;
const calls = 'ABCDEFGHIJKL';
const puts = 'MNOPQRSTUVWX';

/** The code of a contract that exists whenever a test runs: it ends on a Friday, two or three weeks from now. */
export function acmeContract(type: OptionType, strike: number): string {
  const day = new Date(Date.now() + 14 * DAY_MS);
  day.setUTCDate(day.getUTCDate() + ((FRIDAY - day.getUTCDay() + 7) % 7));
  const letter = (type === OptionType.Call ? calls : puts).charAt(day.getUTCMonth());
  return `ACME\\${String(day.getUTCFullYear()).slice(2)}${letter}${String(day.getUTCDate()).padStart(2, '0')}\\${strike}`;
}
