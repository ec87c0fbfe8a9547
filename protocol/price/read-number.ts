/** With as many digits a whole number is exact, and one division then rounds as the language itself does. */
const MOST_EXACT_DIGITS = 15;
const POWERS_OF_TEN = Array.from({ length: MOST_EXACT_DIGITS + 1 }, (_, exponent) => 10 ** exponent);
const [MINUS, POINT, ZERO, NINE] = [45, 46, 48, 57];

/**
 * The number that stands between two places of a text, as `Number()` reads it, but without cutting the text out: a frame
 * of the feed brings up to a hundred.
 */
export function readNumber(text: string, start: number, end: number): number {
  const isNegative = text.charCodeAt(start) === MINUS;
  const first = isNegative ? start + 1 : start;
  let whole = 0;
  let digits = 0;
  let pointAfter = -1;
  for (let at = first; at < end; at++) {
    const code = text.charCodeAt(at);
    if (code >= ZERO && code <= NINE) {
      whole = whole * 10 + code - ZERO;
      digits++;
    } else if (code === POINT && pointAfter < 0) pointAfter = digits;
    else return Number(text.slice(start, end));
  }
  if (digits === 0 || digits > MOST_EXACT_DIGITS) return Number(text.slice(start, end));
  const value = pointAfter < 0 ? whole : whole / (POWERS_OF_TEN[digits - pointAfter] ?? NaN);
  return isNegative ? -value : value;
}
