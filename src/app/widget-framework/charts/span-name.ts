const units = { m: 'minute', h: 'hour', D: 'day', W: 'week', M: 'month', Y: 'year' } as const;

/** What a button calls a span of time or the size of a candle, by its code, such as "5D". Arabic has words for it. */
export function spanName(code: string, languageCode: string): string {
  const [, count, letter] = /^(\d+)([mhDWMY])$/.exec(code) ?? [];
  if (languageCode !== 'AR' || !letter) return code;
  const unitDisplay = letter === 'Y' ? 'long' : 'short'; // which of them is the shorter one
  const unit = units[letter as keyof typeof units];
  return new Intl.NumberFormat('ar-u-nu-latn', { style: 'unit', unit, unitDisplay }).format(Number(count));
}
