import { ChartColours } from '@app/widget-framework/charts/chart-colours';

/** A colour of the theme, for charts and for what stands beside them. */
export interface EntryColour {
  readonly style: string;
  readonly in: (colours: ChartColours) => string;
}

/** Of charts, those that differ most first; the tenth is the grey of the index. */
const seriesNumbers = [1, 2, 3, 4, 5, 6, 7, 8, 11, 12, 9];

export const ownColour: EntryColour = { style: 'var(--text-1)', in: ({ text }) => text };
export const benchmarkColour: EntryColour = { style: 'var(--text-3)', in: ({ label }) => label };

/** After those of charts come the colours that link widgets: whoever adds products can still tell them apart. */
const productColours: readonly EntryColour[] = [
  ...seriesNumbers.map(number => ({
    style: `var(--ch-${number})`,
    in: ({ series }: ChartColours) => series[number - 1] ?? '',
  })),
  { style: 'var(--link-purple)', in: ({ purple }) => purple },
  { style: 'var(--link-cyan)', in: ({ cyan }) => cyan },
  { style: 'var(--link-yellow)', in: ({ yellow }) => yellow },
  { style: 'var(--link-orange)', in: ({ orange }) => orange },
];

export function productColour(index: number): EntryColour {
  return productColours[index % productColours.length] ?? ownColour;
}
