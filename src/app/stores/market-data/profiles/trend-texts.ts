import { TrendStrength } from '@protocol/codes/research';
import { TranslationKey } from '@app/core/localization/translations';

export const trendTexts: Readonly<Record<TrendStrength, TranslationKey>> = {
  [TrendStrength.StrongBullish]: 'TECH_SCORE_2',
  [TrendStrength.Bullish]: 'TECH_SCORE_1',
  [TrendStrength.Neutral]: 'TECH_SCORE_0',
  [TrendStrength.Bearish]: 'TECH_SCORE__1',
  [TrendStrength.StrongBearish]: 'TECH_SCORE__2',
};
