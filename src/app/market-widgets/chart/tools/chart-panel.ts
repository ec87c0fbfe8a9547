import { TranslationKey } from '@app/core/localization/translations';

/** What opens beside the candles, or over their foot where there is no room beside them. */
export const chartPanels = {
  studies: { text: 'INDICATORS', icon: 'uni-markets' },
} as const satisfies Readonly<Record<string, { readonly text: TranslationKey; readonly icon: string }>>;

export type ChartPanel = keyof typeof chartPanels;
