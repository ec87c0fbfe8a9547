import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { ChartPeriod } from '@protocol/codes/market-data';
import { CommonDataSections } from '@protocol/price/common-data-answers';
import {
  StoreAllocationRecord,
  StoreBenchmarkRecord,
  StoreDocumentRecord,
  StoreGrowthRecord,
  StoreHoldingRecord,
  StorePerformanceRecord,
  StoreRealTimeSection,
  StoreRiskSection,
  StoreSection,
  StoreTickerSection,
  StoreYearlyReturnRecord,
} from '@protocol/price/store-records';
import { SymbolKey, SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { BaseEntity } from '../quotes/base-entity';

/** How a product's money is spread. */
export const allocationTypes = ['byIndustry', 'byCountry', 'byRegion', 'byClass'] as const;

export type AllocationType = (typeof allocationTypes)[number];

type StoreSections = Pick<CommonDataSections<CommonDataRequestKind.Store>, StoreSection>;

/** Where the lists of an answer belong. */
const listFields: Readonly<Partial<Record<StoreSection, keyof StoreProfileEntity>>> = {
  PERFORMANCE: 'performance',
  EXPECTED_GROWTH: 'expectedGrowth',
  TOP_HOLDINGS: 'topHoldings',
  ANNUALIZED_RETURN: 'annualizedReturn',
  ACC_CASH_DEVIDEND: 'accCashDividend',
  BENCHMARK: 'benchmark',
  PROSPECT: 'prospect',
};

const allocationSections: readonly (readonly [Extract<StoreSection, `ASSET_BY_${string}`>, AllocationType])[] = [
  ['ASSET_BY_INDUSTRY', 'byIndustry'],
  ['ASSET_BY_COUNTRY', 'byCountry'],
  ['ASSET_BY_REGION', 'byRegion'],
  ['ASSET_BY_CLASS', 'byClass'],
];

/** A product of the investment store. Everyone who shows it holds this one object. */
export class StoreProfileEntity extends BaseEntity {
  /** The facts about the product are there. */
  isDataLoaded = false;
  /** Undefined until it has arrived, as `headerData`. */
  tickerData: StoreTickerSection | undefined;
  /** Name, price and its changes. */
  headerData: StoreRealTimeSection | undefined;
  overview: StoreRiskSection | undefined;
  /** 1 low to 5 high */
  risk: number | undefined;
  riskClass: number | undefined;
  displayBuySettle: string | undefined;
  displaySellSettle: string | undefined;
  allocationData: Readonly<Partial<Record<AllocationType, readonly StoreAllocationRecord[]>>> = {};
  /** Over one year. */
  performance: readonly StorePerformanceRecord[] | undefined;
  /** Over other periods, as far as somebody has asked for them. */
  performances: Readonly<Partial<Record<ChartPeriod, readonly StorePerformanceRecord[]>>> = {};
  expectedGrowth: readonly StoreGrowthRecord[] | undefined;
  topHoldings: readonly StoreHoldingRecord[] | undefined;
  annualizedReturn: readonly StoreYearlyReturnRecord[] | undefined;
  accCashDividend: readonly object[] | undefined;
  benchmark: readonly StoreBenchmarkRecord[] | undefined;
  prospect: readonly StoreDocumentRecord[] | undefined;

  constructor(readonly exchangeSymbol: SymbolPair) {
    super();
    [this.exchangeCode, this.symbolCode] = exchangeSymbol;
  }

  get key(): SymbolKey {
    return symbolKey(...this.exchangeSymbol);
  }

  /** The same, for those who wait until the data of a symbol has arrived. */
  get symbol(): SymbolKey {
    return this.key;
  }

  performanceOver(period: ChartPeriod): readonly StorePerformanceRecord[] | undefined {
    return period === ChartPeriod.OneYear ? this.performance : this.performances[period];
  }

  /** Takes over the sections of an answer; what it lacks stays. */
  setSections(sections: StoreSections): void {
    const { REAL_TIME, TICKERS, FACT_SHEET, RISK_OVERVIEW } = sections;
    if (REAL_TIME) this.headerData = { ...this.headerData, ...REAL_TIME };
    if (TICKERS ?? FACT_SHEET) this.setTickerData({ ...TICKERS, ...FACT_SHEET });
    if (RISK_OVERVIEW) this.setRisk(RISK_OVERVIEW);
    const allocations = allocationSections.flatMap(([section, type]) =>
      sections[section] ? [[type, sections[section].map(withTextCode)] as const] : [],
    );
    if (allocations.length) this.allocationData = { ...this.allocationData, ...Object.fromEntries(allocations) };
    for (const [section, field] of Object.entries(listFields)) {
      const list = sections[section as StoreSection];
      if (list) this.setValues({ [field]: list });
    }
  }

  private setTickerData(data: StoreTickerSection): void {
    const { displayBuySettle = this.displayBuySettle, displaySellSettle = this.displaySellSettle } = data;
    this.setValues({
      tickerData: { ...this.tickerData, ...data },
      displayBuySettle,
      displaySellSettle,
      isDataLoaded: true,
    });
  }

  private setRisk(overview: StoreRiskSection): void {
    this.setValues({ overview, risk: overview.risk, riskClass: overview.riskClass });
  }
}

/** Symbols have a number of this name. */
function withTextCode({ assetClass, percentage }: StoreAllocationRecord): StoreAllocationRecord {
  return { assetClass: String(assetClass), percentage };
}
