import { TopStockType } from '@app/constants/market-screens';
import { TranslationKey } from '@app/core/localization/translations';

/** The rankings of stocks, in the order in which they are offered. */
export const topStockTypes: readonly { readonly id: TopStockType; readonly lanKey: TranslationKey }[] = [
  { id: TopStockType.TopGainers, lanKey: 'TOP_GAINERS' },
  { id: TopStockType.TopLosers, lanKey: 'TOP_LOSERS' },
  { id: TopStockType.TopActiveByVolume, lanKey: 'TOP_VOLUME' },
  { id: TopStockType.TopActiveByTurnover, lanKey: 'TOP_TURNOVER' },
  { id: TopStockType.TopPE, lanKey: 'TOP_PE' },
  { id: TopStockType.TopPB, lanKey: 'TOP_PB' },
  { id: TopStockType.TopDivendYield, lanKey: 'TOP_DIVIDEND_YIELD' },
  { id: TopStockType.TopUpsidePotential, lanKey: 'TOP_UPSIDE' },
  { id: TopStockType.DailyBullishSignals, lanKey: 'DAILY_BULLISH_SIGNALS' },
  { id: TopStockType.DailyBearishSignals, lanKey: 'DAILY_BEARISH_SIGNALS' },
  { id: TopStockType.HourlyBullishSignals, lanKey: 'HOURLY_BULLISH_SIGNALS' },
  { id: TopStockType.HourlyBearishSignals, lanKey: 'HOURLY_BEARISH_SIGNALS' },
];
