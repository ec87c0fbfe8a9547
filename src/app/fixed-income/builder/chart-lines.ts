import { AdvisoryChart } from '@protocol/services/advisory-records';
import { DayLine, LinesForm } from '@app/widget-framework/charts/day-lines';
import { seriesColour } from '@app/widget-framework/charts/series-colour';

const DAY_MS = 86_400_000;

export interface BuilderLine extends Pick<DayLine, 'name' | 'points' | 'marks'> {
  readonly id: string;
  /** Beside which the others are measured. */
  readonly isBenchmark?: boolean;
}

/** When a day began that the advisory back end has counted from 1970. */
export function timeOfDay(day: number): number {
  return day * DAY_MS;
}

/** A line for each column, whatever it is called; a day without a value is a gap. */
export function linesOf(chart: AdvisoryChart | undefined, nameOf: (column: string) => string): readonly BuilderLine[] {
  const { head = [], data = [] } = chart ?? {};
  return head
    .filter(column => column !== 'date')
    .map(column => ({
      id: column,
      name: nameOf(column),
      points: data.map(row => [timeOfDay(row['date'] ?? 0), row[column] ?? null]),
    }));
}

/** As they are drawn everywhere in the builder. */
export function drawnLines(lines: readonly BuilderLine[]): readonly DayLine[] {
  return lines.map((line, index) =>
    line.isBenchmark
      ? { ...line, colour: 'var(--ch-benchmark)', look: 'dashed' }
      : { ...line, colour: seriesColour(index) },
  );
}

/** Each can be hidden by its name below the chart. */
export function builderForm(write: LinesForm['write']): LinesForm {
  return { write, legend: 'switches' };
}
