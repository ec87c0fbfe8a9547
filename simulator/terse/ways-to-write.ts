const CANONICAL_NUMBER = /^(?:0|[1-9]\d{0,14})$/;
/** Of days and trades: these have no zeros in front when they are numbers. */
const TIMES: ReadonlySet<string> = new Set(['lastTradedTime', 'marketTime', 'openTime', 'closeTime']);

/** Numbers as texts, flags as letters, nothing as null and whatever looks like a number as one. */
export function otherForm(name: string, value: unknown): unknown {
  if (typeof value === 'number') return String(value);
  if (typeof value === 'boolean') return value ? 'Y' : 'N';
  if (typeof value !== 'string') return value;
  if (value === '') return null;
  return CANONICAL_NUMBER.test(value) || TIMES.has(name) ? Number(value) : value;
}
