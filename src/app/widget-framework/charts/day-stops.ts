import { groupBy } from '@app/core/collections/group-by';
import { DayLine } from './day-lines';

/** What a line says of a day, and where the chart has it. */
export interface DayValue {
  readonly line: DayLine;
  readonly time: number;
  readonly value: number;
  readonly seriesIndex: number;
  readonly dataIndex: number;
}

/** The days to which arrow keys lead, oldest first: on each at least one line has a value. */
export function dayStops(lines: readonly DayLine[]): readonly (readonly DayValue[])[] {
  const values = lines.flatMap((line, seriesIndex) =>
    line.points.flatMap(([time, value], dataIndex) =>
      value === null ? [] : [{ line, time, value, seriesIndex, dataIndex }],
    ),
  );
  const oldestFirst = values.toSorted((one, other) => one.time - other.time);
  return [...groupBy(oldestFirst, ({ time }) => time).values()];
}
