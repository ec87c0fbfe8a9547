import { ChartColours } from '@app/widget-framework/charts/chart-colours';

/** A colour of the theme, for charts and for what stands beside them. */
export interface EntryColour {
  readonly style: string;
  readonly in: (colours: ChartColours) => string;
}

const SERIES_COUNT = 9; // the tenth is the grey of the index

export const ownColour: EntryColour = { style: 'var(--text-1)', in: ({ text }) => text };
export const benchmarkColour: EntryColour = { style: 'var(--text-3)', in: ({ label }) => label };

/** After those of charts come the colours that link widgets: whoever adds products can still tell them apart. */
const productColours: readonly EntryColour[] = [
  ...Array.from({ length: SERIES_COUNT }, (_, index) => ({
    style: `var(--ch-${index + 1})`,
    in: ({ series }: ChartColours) => series[index] ?? '',
  })),
  { style: 'var(--link-purple)', in: ({ purple }) => purple },
  { style: 'var(--link-cyan)', in: ({ cyan }) => cyan },
  { style: 'var(--link-yellow)', in: ({ yellow }) => yellow },
  { style: 'var(--link-orange)', in: ({ orange }) => orange },
];

export function productColour(index: number): EntryColour {
  return productColours[index % productColours.length] ?? ownColour;
}
