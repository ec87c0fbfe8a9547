/** The theme has so many. */
const COLOURS = 30;

/** Of a row that stands for a part of a chart; after the last colour they begin anew, as in the chart. */
export function seriesColour(index: number): string {
  return `var(--ch-${(index % COLOURS) + 1})`;
}
