/** Decimals of the smallest price that is quoted anywhere, with room to spare. */
const MAX_DECIMALS = 12;

/** The text of one value of a field frame: no exponent, no pipe, booleans as 1 and 0. */
export function plainText(value: unknown): string {
  switch (typeof value) {
    case 'number':
      return plainNumber(value);
    case 'boolean':
      return value ? '1' : '0';
    case 'string':
      return value.includes('|') ? value.replaceAll('|', ' ') : value;
    default:
      return plainText(JSON.stringify(value) ?? '');
  }
}

function plainNumber(value: number): string {
  if (!Number.isFinite(value)) return '';
  const text = String(value);
  if (!text.includes('e')) return text;
  return Math.abs(value) >= 1 ? BigInt(value).toString() : value.toFixed(MAX_DECIMALS).replace(/\.?0+$/, '');
}
