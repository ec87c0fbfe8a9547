/** What is compared or counted with in the definition of a symbol. */
export const SYMBOL_NUMBERS: readonly string[] = [
  ...['assetClass', 'instrumentType', 'tcl1', 'tcl2', 'tcl3', 'optionType'],
  ...['lotSize', 'decimalPlaces', 'strikePrice'],
];

const numbers: ReadonlySet<string> = new Set(SYMBOL_NUMBERS);
const times: ReadonlySet<string> = new Set(['lastTradedTime', 'marketTime']);
const TIME_LENGTH = 'HHmmss'.length;

/** Back ends write codes as numbers or texts, and times of day also as numbers, which have no zeros in front. */
export function readWritten(name: string, value: string | number): string | number {
  if (times.has(name)) return value === '' ? value : String(value).padStart(TIME_LENGTH, '0');
  const isNumber = typeof value === 'string' && value !== '' && numbers.has(name) && Number.isFinite(Number(value));
  return isNumber ? Number(value) : value;
}
