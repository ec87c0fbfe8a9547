import { dateTimeFormats } from '@app/config/date-time-formats';
import { writeDate } from '@app/core/formatting/date-pattern';
import { isolate } from '@app/core/formatting/isolate';

const DAY = 86_400_000;
/** What is longer the library tells by months. */
const HALF_A_YEAR = 183;
/** A phone has room for so many labels, and one more. */
const STEPS = 6;

/** Along the days of a chart; a short time has no label twice, and a tooltip names the day without a time. */
export function dayAxis(times: readonly number[]) {
  return {
    type: 'time',
    minInterval: DAY,
    axisLabel: { formatter: isolate('{dd} {MMM}'), hideOverlap: true, customValues: evenDays(times) },
    axisPointer: { label: { formatter: ({ value }: { readonly value: unknown }) => dayText(Number(value)) } },
  } as const;
}

/** Left to itself, the library counts anew from the first of each month, as if days were missing. */
function evenDays(times: readonly number[]): number[] | undefined {
  const first = Math.min(...times);
  const days = Math.round((Math.max(...times) - first) / DAY);
  if (!times.length || days > HALF_A_YEAR) return undefined;
  const step = Math.max(1, Math.ceil(days / STEPS));
  return Array.from({ length: Math.floor(days / step) + 1 }, (_, index) => first + index * step * DAY);
}

export function dayText(timeMs: number): string {
  return writeDate(timeMs, dateTimeFormats.defaultDateFormat);
}
