import { SymbolKey, SymbolPair, symbolKey } from '@protocol/price/symbol-key';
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

/** What analysts, news and indicators say of a foreign share. */
export class UsStockProfileEntity extends BaseEntity {
  isDataLoaded = false;
  analystView: AnalystViewRecord | undefined;
  latestStockRecommendation: StockRecommendationRecord | undefined;
  priceTarget: PriceTargetRecord | undefined;
  technicalIndicatorData: TechnicalIndicatorsRecord | undefined;
  newsSentiment: NewsSentimentRecord | undefined;
  newsSentimentHistory: readonly NewsSentimentDayRecord[] = [];
  peers: readonly Peer[] = [];
  keyRatios: Readonly<Partial<Record<RatioCategory, readonly FinancialRatioRecord[]>>> = {};
  /** The first entry tells how many companies the averages are of. */
  frGrowthFooter: AnalystSections['frGrowthFooter'];
  signalDetailsList: readonly SignalDetails[] = [];

  readonly key: SymbolKey;

  constructor(readonly exchangeSymbol: SymbolPair) {
    super();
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
