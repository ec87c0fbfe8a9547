import { TimeIntervals } from '@app/config/time-intervals';
import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';

const DAY_MS = TimeIntervals.MilliSecondPerDay;
/** The clock of the device may be behind by that much. */
const LEEWAY_MS = 60 * TimeIntervals.OneMinute;

/** Trades tell their time but no day: what would be later than now was made before midnight. */
export function newestFirst(trades: readonly TimeAndSalesEntity[], now: number): readonly TimeAndSalesEntity[] {
  const age = ({ lastTradedTime }: TimeAndSalesEntity) =>
    (now + LEEWAY_MS + DAY_MS - timeOfDay(lastTradedTime)) % DAY_MS;
  return trades.toSorted((one, other) => age(one) - age(other));
}

function timeOfDay(time: string): number {
  const [hours = 0, minutes = 0, seconds = 0] = (time.match(/\d\d/g) ?? []).map(Number);
  return ((hours * 60 + minutes) * 60 + seconds) * 1000;
}
