/** Along the days of a chart; a short time has no label twice. */
export const dayAxis = {
  type: 'time',
  minInterval: 86_400_000,
  axisLabel: { formatter: '{MMM} {dd}', hideOverlap: true },
} as const;
