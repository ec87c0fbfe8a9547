import { AdvisoryChart } from '@protocol/services/advisory-records';
import { PerformanceLine, timeOfDay } from './performance-lines.component';

/** A line for each column, whatever it is called; days without a value are left out. */
export function linesOf(
  chart: AdvisoryChart | undefined,
  nameOf: (column: string) => string,
): readonly PerformanceLine[] {
  const { head = [], data = [] } = chart ?? {};
  return head
    .filter(column => column !== 'date')
    .map(column => ({
      id: column,
      name: nameOf(column),
      points: data.flatMap(row => {
        const value = row[column];
        return typeof value === 'number' ? [[timeOfDay(row['date'] ?? 0), value] as const] : [];
      }),
    }));
}
