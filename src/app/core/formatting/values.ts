import { TranslationKey } from '../localization/translations';

const MONTH_KEYS: readonly TranslationKey[] = [
  'JAN',
  'FEB',
  'MAR',
  'APR',
  'MAY',
  'JUN',
  'JUL',
  'AUG',
  'SEP',
  'OCT',
  'NOV',
  'DEC',
];

/** The value is set and not empty. */
export function isNoneEmptyValue(value: unknown): boolean {
  return value !== undefined && value !== null && value !== '';
}

/** The text is a number: a whole one, or with the flag one that may have decimals. */
export function isValidNumberInput(text: string | number, decimalsAllowed = false): boolean {
  return (decimalsAllowed ? /^(\d+\.?\d*|\.\d+)$/ : /^\d+$/).test(String(text));
}

/** Digits typed on an Arabic or Persian keyboard, with its decimal separator, as ASCII characters. */
export function arabicNumbersToEnglish(text: string): string {
  return text
    .replace(/[\u0660-\u0669\u06f0-\u06f9]/g, digit => String(digit.charCodeAt(0) & 0xf))
    .replaceAll('\u066b', '.');
}

/** What was typed or copied, in ASCII digits and without the marks of its direction. */
export function plainText(text: string): string {
  return arabicNumbersToEnglish(text).replace(/\p{Cf}/gu, '');
}

/**
 * A code that was sent to the customer. From a message it is copied with the marks of its direction, or with blanks between
 * its parts.
 */
export function typedCode(text: string): string {
  return arabicNumbersToEnglish(text).replace(/[^\p{L}\p{N}]/gu, '');
}

/** Sorts the list itself by a field; what lacks the field comes last. */
export function sortByArrayelement<T extends object>(list: T[], field: keyof T, ascending = true): T[] {
  const direction = ascending ? 1 : -1;
  return list.sort((one, other) => compareValues(one[field], other[field], direction));
}

/** The same elements in the same order, or with the flag in any order. */
export function compareArrays<T>(one: readonly T[], other: readonly T[], inAnyOrder = false): boolean {
  if (one.length !== other.length) return false;
  if (!inAnyOrder) return one.every((element, index) => element === other[index]);
  const left = [...other];
  return one.every(element => {
    const index = left.indexOf(element);
    if (index >= 0) left.splice(index, 1);
    return index >= 0;
  });
}

/** The element closest to the target, the first one of equals. */
export function getNearestValue(values: readonly number[], target: number): number | undefined {
  let nearest = values[0];
  for (const value of values) {
    if (nearest === undefined || Math.abs(value - target) < Math.abs(nearest - target)) nearest = value;
  }
  return nearest;
}

/** Reads a URL-encoded text of an institution; one that is not encoded stays as it is. */
export function decodeText(text: string): string {
  if (/\s/.test(text)) return text;
  try {
    return decodeURIComponent(text.replaceAll('+', ' '));
  } catch {
    return text;
  }
}

/** The raw value of a parameter in an address, whatever the case of its name; null when it is missing. */
export function getQueryParamValue(name: string, address: string): string | null {
  const parameters = [...address.matchAll(/[?&]([^?&#=]*)=([^&#]*)/g)];
  return parameters.find(([, key = '']) => key.toLowerCase() === name.toLowerCase())?.[2] ?? null;
}

/** The translation key of a month's short name, for "01" to "12". */
export function getMonthLakKey(month: string): TranslationKey | undefined {
  return MONTH_KEYS[Number(month) - 1];
}

function compareValues(one: unknown, other: unknown, direction: number): number {
  if (!isNoneEmptyValue(one) || !isNoneEmptyValue(other)) {
    return Number(isNoneEmptyValue(other)) - Number(isNoneEmptyValue(one));
  }
  if (typeof one === 'number' && typeof other === 'number') return (one - other) * direction;
  return String(one).localeCompare(String(other)) * direction;
}
