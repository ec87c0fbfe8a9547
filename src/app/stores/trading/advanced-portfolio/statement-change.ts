import { AllocationChangeRecord } from '@protocol/trade/report-records';
import { sumOf, toNumber } from '../money/amounts';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { ChartPoint } from './chart-points';

/** Stands for cash as exchange and as symbol. */
const CASH = 'CASH';

/** What a group of holdings was worth at the start and at the end of a period. */
export interface ChangeEntry extends AllocationChangeRecord {
  readonly label: string;
  readonly startValue: number;
  readonly endValue: number;
}

/** The same by group, for a table and a chart; empty when there was nothing. */
export interface HoldingsChange {
  readonly labels?: readonly string[];
  readonly startValues?: readonly number[];
  readonly endValues?: readonly number[];
  readonly startDate?: string;
  readonly endDate?: string;
}

export interface StatementChart {
  readonly netValue: readonly ChartPoint[];
  readonly holdings: HoldingsChange;
  readonly holdingsChangeMap: ReadonlyMap<string, ChangeEntry>;
  /** Added by the screen that keeps it on the device. */
  readonly currency?: string;
}

export function isCash({ exchange, symbol }: AllocationChangeRecord): boolean {
  return exchange === CASH && symbol === CASH;
}

/** A record with "CASH" in one of the two fields tells neither. */
export function isHoldingChange({ exchange, symbol }: AllocationChangeRecord): boolean {
  return exchange !== CASH && symbol !== CASH;
}

/** Adds a record to its group. `liveEndValue` is what the holding is worth now, for a period that ends today. */
export function withChange(
  entry: ChangeEntry | undefined,
  label: string,
  record: AllocationChangeRecord,
  liveEndValue?: number,
): ChangeEntry {
  const startValue = toNumber(record.startValue);
  const endValue = liveEndValue ?? toNumber(record.endValue);
  if (!entry) return { ...record, label, startValue, endValue };
  return {
    ...entry,
    label,
    startValue: sumOf([entry.startValue, startValue]),
    endValue: sumOf([entry.endValue, endValue]),
  };
}

export function holdingsChange(entries: Iterable<ChangeEntry>, otherLabel: string): HoldingsChange {
  const shown = [...entries].filter(({ startValue, endValue }) => startValue !== 0 || endValue !== 0);
  if (!shown.length) return {};
  return {
    labels: shown.map(({ label }) => (label === NO_NUMBER ? otherLabel : label)),
    startValues: shown.map(({ startValue }) => startValue),
    endValues: shown.map(({ endValue }) => endValue),
    startDate: shown.findLast(({ startDate }) => startDate)?.startDate,
    endDate: shown.findLast(({ endDate }) => endDate)?.endDate,
  };
}
