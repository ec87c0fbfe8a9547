import { AnalystRating } from '@protocol/codes/research';
import { AnalystRatingRank } from '@app/constants/research-scores';
import { TranslationKey } from '@app/core/localization/translations';
import { UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';

export interface AnalystLevel {
  readonly text: TranslationKey;
  /** Ends the name of its colours, such as "consensus-color-5". */
  readonly rank: AnalystRatingRank;
}

export const analystLevels: Readonly<Record<AnalystRating, AnalystLevel>> = {
  [AnalystRating.Strong_Sell]: { text: 'STRONG_SELL', rank: AnalystRatingRank.Strong_Sell },
  [AnalystRating.Sell]: { text: 'SELL', rank: AnalystRatingRank.Sell },
  [AnalystRating.Hold]: { text: 'HOLD', rank: AnalystRatingRank.Hold },
  [AnalystRating.Buy]: { text: 'BUY', rank: AnalystRatingRank.Buy },
  [AnalystRating.Strong_Buy]: { text: 'STRONG_BUY', rank: AnalystRatingRank.Strong_Buy },
};

/** What analysts recommend on the whole; undefined without analysts, or where the back end hides it. */
export function consensusOf({ analystView }: UsStockProfileEntity): AnalystRating | undefined {
  const { consensus, concensusDisplay = 1 } = analystView ?? {};
  return concensusDisplay ? consensus : undefined;
}
