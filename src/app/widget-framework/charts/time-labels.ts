import { Candle } from '@app/stores/market-data/charts/candle';

/**
 * What the time axis says, by the number of the candle: hours of a single day, else days, or months of a history. Each
 * stands where it begins.
 */
export function timeLabels(candles: readonly Pick<Candle, 'Date'>[], isHistory: boolean): ReadonlyMap<number, string> {
  const dates = candles.map(candle => candle.Date); // "YYYY-MM-DD HH:mm:ss", histories without a time
  const isOneDay = dayOf(dates[0]) === dayOf(dates.at(-1));
  const [length, write] = isHistory
    ? ([7, writeMonth] as const)
    : isOneDay
      ? ([13, writeTime] as const)
      : [10, writeDay];
  const begins = dates.flatMap((date, index) => {
    return date.slice(0, length) === dates[index - 1]?.slice(0, length) ? [] : [[index, write(date)] as const];
  });
  return new Map(begins);
}

const dayOf = (date?: string) => date?.slice(0, 10);
const writeTime = (date: string) => date.slice(11, 16);
const writeDay = (date: string) => `${date.slice(8, 10)}-${date.slice(5, 7)}`;
const writeMonth = (date: string) => `${date.slice(5, 7)}-${date.slice(0, 4)}`;
