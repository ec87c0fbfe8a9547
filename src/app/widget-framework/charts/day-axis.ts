import { dateTimeFormats } from '@app/config/date-time-formats';
import { writeDate } from '@app/core/formatting/date-pattern';
import { isolate } from '@app/core/formatting/isolate';

/** Along the days of a chart; a short time has no label twice, and a tooltip names the day without a time. */
export const dayAxis = {
  type: 'time',
  minInterval: 86_400_000,
  axisLabel: { formatter: isolate('{dd} {MMM}'), hideOverlap: true },
  axisPointer: { label: { formatter: ({ value }: { readonly value: unknown }) => dayText(Number(value)) } },
} as const;

export function dayText(timeMs: number): string {
  return writeDate(timeMs, dateTimeFormats.defaultDateFormat);
}
