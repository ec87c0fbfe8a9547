/** Servers write the pulse in all of these forms. */
const pulses: ReadonlySet<string> = new Set(['{"MT":0}', '"{"MT":"0"}"', '{"MT":"0"}', '{MT: "0"}', '{MT: 0}']);
const LONGEST_PULSE = Math.max(...[...pulses].map(text => text.length));

/** Told by the raw text. The length goes first: looking up a long text reads all of it. */
export function isPulse(data: unknown): boolean {
  return typeof data === 'string' && data.length <= LONGEST_PULSE && pulses.has(data);
}
