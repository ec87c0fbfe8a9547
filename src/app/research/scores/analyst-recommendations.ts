import { AnalystRating } from '@protocol/codes/research';
import { UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { AnalystLevel, analystLevels } from './analyst-levels';

/** How many analysts recommend the same. */
export interface Recommendation extends AnalystLevel {
  readonly value: number;
  /** Of all analysts. */
  readonly percentage: number;
}

const { Strong_Buy, Buy, Hold, Sell, Strong_Sell } = AnalystRating;

/** From the best to the worst; none without analysts. */
export function recommendationsOf(profile: UsStockProfileEntity): readonly Recommendation[] {
  const { analystView, latestStockRecommendation: counts } = profile;
  const analysts = analystView?.analystCount ?? 0;
  if (!counts || analysts <= 0) return [];
  const row = (rating: AnalystRating, value: number) => ({
    ...analystLevels[rating],
    value,
    percentage: (value / analysts) * 100,
  });
  return [
    row(Strong_Buy, counts.strongBuyRecommendations),
    row(Buy, counts.buy),
    row(Hold, counts.holdings),
    row(Sell, counts.sell),
    row(Strong_Sell, counts.strongSellRecommendations),
  ];
}

/** The day on which analysts have last changed their mind on the share or on its price, as "YYYYMMDD". */
export function lastAnalystDay({ analystView, priceTarget }: UsStockProfileEntity): string {
  const days = [analystView?.consensusLastUpdated, priceTarget?.lastUpdatedDate].map(text => text?.slice(0, 8) ?? '');
  return (
    days
      .filter(day => /^\d{8}$/.test(day))
      .toSorted()
      .at(-1) ?? ''
  );
}
