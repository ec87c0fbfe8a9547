const STEPS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1, Home: -Infinity, End: Infinity };

/** The point of a chart to which a key leads; undefined for another key, or without points. It begins with the last one. */
export function stepTo(key: string, former: number | undefined, count: number): number | undefined {
  const step = STEPS[key];
  if (step === undefined || !count) return undefined;
  const start = former ?? count - (step < 0 ? 0 : 1);
  return Math.min(Math.max(start + step, 0), count - 1);
}
