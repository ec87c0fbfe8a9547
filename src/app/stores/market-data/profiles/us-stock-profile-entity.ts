import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import {
  AnalystSections,
  AnalystViewRecord,
  FinancialRatioRecord,
  NewsSentimentDayRecord,
  NewsSentimentRecord,
  PriceTargetRecord,
  StockRecommendationRecord,
  TechnicalIndicatorsRecord,
} from '@protocol/price/research-records';
import { watchFields } from '@app/core/live/watched-fields';
import { BaseEntity } from '../quotes/base-entity';
import { Peer } from './peer-scores';

/** Groups of ratios, by the category that asks for them. */
export const ratioCategories = ['FR_VAL', 'FR_PROF', 'FR_FINSTRENGTH', 'FR_LIQ', 'FR_EFFI', 'FR_GROW'] as const;

export type RatioCategory = (typeof ratioCategories)[number];

/** A trading signal of the share, as the tile for signals takes it. */
export interface SignalDetails {
  readonly signal: object;
  /** The signal can't be followed by an order. */
  readonly disableButton: boolean;
}

const profileFields = () => ({
  isDataLoaded: false,
  analystView: undefined as AnalystViewRecord | undefined,
  latestStockRecommendation: undefined as StockRecommendationRecord | undefined,
  priceTarget: undefined as PriceTargetRecord | undefined,
  technicalIndicatorData: undefined as TechnicalIndicatorsRecord | undefined,
  newsSentiment: undefined as NewsSentimentRecord | undefined,
  newsSentimentHistory: [] as readonly NewsSentimentDayRecord[],
  peers: [] as readonly Peer[],
  keyRatios: {} as Readonly<Partial<Record<RatioCategory, readonly FinancialRatioRecord[]>>>,
  /** The first entry tells how many companies the averages are of. */
  frGrowthFooter: undefined as AnalystSections['frGrowthFooter'],
  signalDetailsList: [] as readonly SignalDetails[],
});

const ProfileBase = BaseEntity as abstract new () => BaseEntity & ReturnType<typeof profileFields>;

/** What analysts, news and indicators say of a foreign share. */
export class UsStockProfileEntity extends ProfileBase {
  readonly key: string;

  constructor(readonly exchangeSymbol: SymbolPair) {
    super();
    watchFields(this, profileFields());
    [this.exchangeCode, this.symbolCode] = exchangeSymbol;
    this.key = symbolKey(...exchangeSymbol);
  }

  /** Takes over the sections of an answer, but for the peers, who have to be scored; what it lacks stays. */
  setSections(sections: AnalystSections): void {
    const ratios: UsStockProfileEntity['keyRatios'] = Object.fromEntries(
      ratioCategories.flatMap(category => (sections[category] ? [[category, sections[category]] as const] : [])),
    );
    this.setValues({
      isDataLoaded: true,
      ...(sections.ANALYST_VIEW && { analystView: sections.ANALYST_VIEW }),
      ...(sections.LSR && { latestStockRecommendation: sections.LSR }),
      ...(sections.PT && { priceTarget: sections.PT }),
      ...(sections.TECH && { technicalIndicatorData: sections.TECH }),
      ...(sections.NEWS_SENTIMENT && { newsSentiment: sections.NEWS_SENTIMENT }),
      ...(sections.NEWS_SENTIMENT_HISTORY && { newsSentimentHistory: sections.NEWS_SENTIMENT_HISTORY }),
      ...(sections.frGrowthFooter && { frGrowthFooter: sections.frGrowthFooter }),
      keyRatios: { ...this.keyRatios, ...ratios },
    });
  }
}
