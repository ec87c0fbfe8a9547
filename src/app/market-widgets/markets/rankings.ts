/*
 * Describes each ranking of stocks once, as data: where its list is found, how its values are
 * written and whether they are good or bad. A chart looks up an entry by id, reads the store under
 * its list and puts each value through write. The groups name the same ids once more to arrange
 * them under headings. An id that is in a group but not in topStockTypes isn't shown by the page,
 * so a new ranking has to go into both.
 */
import { TopStockType } from '@app/constants/market-screens';
import { autoFormatToLongScaleNumber } from '@app/core/formatting/long-scale';
import { formatPriceValue, percentText, signedPercentText } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';
import { SignalListName, TopStockListName } from '@app/stores/market-data/top-stocks/top-stock-lists';

/**
 * What is left out has a meaning too: without isAscending the order of the store is kept, and
 * without meaning a ranking is neither good nor bad, as with volume.
 */
export interface Ranking {
  readonly id: TopStockType;
  readonly lanKey: TranslationKey;
  /** Its name in the store. */
  readonly list: TopStockListName | SignalListName;
  /** Gains and signals to buy are good, losses and signals to sell are bad. */
  readonly meaning?: 'up' | 'down';
  /** The least value is the best. */
  readonly isAscending?: boolean;
  /**
   * The chart turns the value into a number before it calls this, so no text has to be dealt with
   * here.
   */
  readonly write: (value: number) => string;
}

const inPercent = (value: number) => percentText(value);
const changeInPercent = (value: number) => signedPercentText(value);
/**
 * Fixes the second argument, so that the function fits write, which is given the value alone.
 */
const ratio = (value: number) => formatPriceValue(value, 2);
/**
 * Given to the four signal rankings by the map below. Their texts widen to string there, hence the
 * cast to Ranking, and the spelling of their lanKey and list has to be kept right by hand.
 */
const count = (value: number) => formatPriceValue(value, 0);

const Type = TopStockType;

/** The rankings of stocks, in the order in which they are offered. */
export const topStockTypes: readonly Ranking[] = [
  { id: Type.TopGainers, lanKey: 'TOP_GAINERS', list: 'topGainers', meaning: 'up', write: changeInPercent },
  { id: Type.TopLosers, lanKey: 'TOP_LOSERS', list: 'topLosers', meaning: 'down', write: changeInPercent },
  { id: Type.TopActiveByVolume, lanKey: 'TOP_VOLUME', list: 'topActiveByVolume', write: autoFormatToLongScaleNumber },
  {
    id: Type.TopActiveByTurnover,
    lanKey: 'TOP_TURNOVER',
    list: 'topActiveByTurnover',
    write: autoFormatToLongScaleNumber,
  },
  { id: Type.TopPE, lanKey: 'TOP_PE', list: 'topPERatio', isAscending: true, write: ratio },
  { id: Type.TopPB, lanKey: 'TOP_PB', list: 'topPBRatio', isAscending: true, write: ratio },
  { id: Type.TopDivendYield, lanKey: 'TOP_DIVIDEND_YIELD', list: 'topDivendYield', write: inPercent },
  { id: Type.TopUpsidePotential, lanKey: 'TOP_UPSIDE', list: 'topUpsidePotential', write: inPercent },
  ...[
    { id: Type.DailyBullishSignals, lanKey: 'DAILY_BULLISH_SIGNALS', list: 'recentDailyBullishSignals', meaning: 'up' },
    {
      id: Type.DailyBearishSignals,
      lanKey: 'DAILY_BEARISH_SIGNALS',
      list: 'recentDailyBearishSignals',
      meaning: 'down',
    },
    {
      id: Type.HourlyBullishSignals,
      lanKey: 'HOURLY_BULLISH_SIGNALS',
      list: 'recentHourlyBullishSignals',
      meaning: 'up',
    },
    {
      id: Type.HourlyBearishSignals,
      lanKey: 'HOURLY_BEARISH_SIGNALS',
      list: 'recentHourlyBearishSignals',
      meaning: 'down',
    },
  ].map(signals => ({ ...signals, write: count }) as Ranking),
];

/** The rankings of the page, group by group. */
export const rankingGroups: readonly { readonly label: TranslationKey; readonly types: readonly TopStockType[] }[] = [
  {
    label: 'TECHNICAL',
    types: [Type.DailyBullishSignals, Type.DailyBearishSignals, Type.HourlyBullishSignals, Type.HourlyBearishSignals],
  },
  { label: 'FUNDAMENTAL', types: [Type.TopPE, Type.TopPB, Type.TopDivendYield, Type.TopUpsidePotential] },
  {
    label: 'PERFORMANCE',
    types: [Type.TopGainers, Type.TopLosers, Type.TopActiveByVolume, Type.TopActiveByTurnover],
  },
];
