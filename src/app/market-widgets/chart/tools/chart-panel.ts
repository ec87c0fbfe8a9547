import { TranslationKey } from '@app/core/localization/translations';

/** What opens beside the candles, or over their foot where there is no room beside them. */
export const chartPanels = {
  studies: { text: 'INDICATORS', icon: 'uni-markets' },
  comparison: { text: 'COMPARE', icon: 'chart-spline' },
  layouts: { text: 'CHART_LAYOUTS', icon: 'save' },
  symbol: { text: 'SYMBOL_INFORMATION', icon: 'uni-info' },
} as const satisfies Readonly<Record<string, { readonly text: TranslationKey; readonly icon: string }>>;

export type ChartPanel = keyof typeof chartPanels;
