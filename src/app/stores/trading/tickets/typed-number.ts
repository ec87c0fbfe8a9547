import { NumberInput, formatNumber, getNumberOfDecimalPlaces, roundNumber } from '@app/core/formatting/number-text';
import { isValidNumberInput, plainText } from '@app/core/formatting/values';

const GROUPED = /^[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/;

/**
 * What a field for a number takes of the keys: no letters. Whatever else is typed between digits, such as the comma of
 * Arabic keyboards, is meant to part them. It stays in sight and makes no number, for without it "10،5" would be 105.
 */
export function keysOfNumber(text: string): string {
  return text.replace(/\p{L}/gu, '');
}

/**
 * The number that a user has typed, in whichever digits. A comma counts only between thousands: taken for nothing,
 * "1,5" would become fifteen, and "0,500" five hundred. Undefined for what is no number, such as one below zero where
 * none is asked for.
 */
export function readTypedNumber(text: string, isSigned = false): number | undefined {
  const typed = plainText(text).trim();
  if (isSigned && /^[-\u2212]/.test(typed)) {
    const size = readTypedNumber(typed.slice(1));
    return size === undefined ? undefined : -size;
  }
  const ascii = typed.replaceAll('\u066c', ',');
  const plain = GROUPED.test(ascii) ? ascii.replaceAll(',', '') : ascii;
  return isValidNumberInput(plain, true) ? Number(plain) : undefined;
}

/** The same for a field that may be empty: undefined then, and not a number for what is none, so that a check names it. */
export function readEntry(text: string, isSigned = false): number | undefined {
  return plainText(text).trim() ? (readTypedNumber(text, isSigned) ?? NaN) : undefined;
}

/** Of a figure that was refused: what was typed and can't be read is neither zero nor too low. */
export function faultOf<Text extends string>(typed: unknown, text: Text): Text | 'NUMBER_UNREADABLE' {
  return typed !== undefined && Number.isNaN(Number(typed)) ? 'NUMBER_UNREADABLE' : text;
}

/** How a field shows a value that can be typed over: with its usual decimals, but never less than it has. */
export function editableText(value: NumberInput, decimals: number): string {
  return writtenText(value, decimals, roundNumber);
}

/** The same where it is only read. */
export function readableText(value: NumberInput, decimals: number): string {
  return writtenText(value, decimals, formatNumber);
}

function writtenText(value: NumberInput, decimals: number, write: typeof roundNumber): string {
  if (value === null || value === undefined || value === '' || Number.isNaN(value)) return '';
  const number = Number(value);
  if (!Number.isFinite(number)) return String(value);
  return write(number, Math.max(decimals, getNumberOfDecimalPlaces(number)));
}
