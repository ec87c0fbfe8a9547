import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { CommonDataSections } from '@protocol/price/common-data-answers';
import {
  StoreAllocationRecord,
  StorePerformanceRecord,
  StoreRealTimeSection,
  StoreRiskSection,
  StoreSection,
  StoreTickerSection,
} from '@protocol/price/store-records';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { watchFields } from '@app/core/live/watched-fields';
import { BaseEntity } from '../quotes/base-entity';

/** How a product's money is spread. */
export const allocationTypes = ['byIndustry', 'byCountry', 'byRegion', 'byClass'] as const;

export type AllocationType = (typeof allocationTypes)[number];

const productFields = () => ({
  /** The facts about the product are there. */
  isDataLoaded: false,
  /** Undefined until it has arrived, as `headerData`. */
  tickerData: undefined as StoreTickerSection | undefined,
  /** Name, price and its changes. */
  headerData: undefined as StoreRealTimeSection | undefined,
  overview: undefined as StoreRiskSection | undefined,
  /** 1 low to 5 high */
  risk: undefined as number | undefined,
  riskClass: undefined as number | undefined,
  displayBuySettle: undefined as string | undefined,
  displaySellSettle: undefined as string | undefined,
  allocationData: {} as Readonly<Partial<Record<AllocationType, readonly StoreAllocationRecord[]>>>,
  performance: undefined as readonly StorePerformanceRecord[] | undefined,
  expectedGrowth: undefined as readonly object[] | undefined,
  topHoldings: undefined as readonly object[] | undefined,
  annualizedReturn: undefined as readonly object[] | undefined,
  accCashDividend: undefined as readonly object[] | undefined,
  benchmark: undefined as readonly object[] | undefined,
  prospect: undefined as readonly object[] | undefined,
});

const ProductBase = BaseEntity as abstract new () => BaseEntity & ReturnType<typeof productFields>;

type StoreSections = Pick<CommonDataSections<CommonDataRequestKind.Store>, StoreSection>;

/** Where the lists of an answer belong. */
const listFields: Readonly<Partial<Record<StoreSection, keyof ReturnType<typeof productFields>>>> = {
  PERFORMANCE: 'performance',
  EXPECTED_GROWTH: 'expectedGrowth',
  TOP_HOLDINGS: 'topHoldings',
  ANNUALIZED_RETURN: 'annualizedReturn',
  ACC_CASH_DEVIDEND: 'accCashDividend',
  BENCHMARK: 'benchmark',
  PROSPECT: 'prospect',
};

const allocationSections: readonly (readonly [StoreSection, AllocationType])[] = [
  ['ASSET_BY_INDUSTRY', 'byIndustry'],
  ['ASSET_BY_COUNTRY', 'byCountry'],
  ['ASSET_BY_REGION', 'byRegion'],
  ['ASSET_BY_CLASS', 'byClass'],
];

/** A product of the investment store. Everyone who shows it holds this one object. */
export class StoreProfileEntity extends ProductBase {
  constructor(readonly exchangeSymbol: SymbolPair) {
    super();
    watchFields(this, productFields());
    [this.exchangeCode, this.symbolCode] = exchangeSymbol;
  }

  get key(): string {
    return symbolKey(...this.exchangeSymbol);
  }

  /** The same, for those who wait until the data of a symbol has arrived. */
  get symbol(): string {
    return this.key;
  }

  /** Takes over the sections of an answer; what it lacks stays. */
  setSections(sections: StoreSections): void {
    const { REAL_TIME, TICKERS, FACT_SHEET, RISK_OVERVIEW } = sections;
    if (REAL_TIME) this.headerData = { ...this.headerData, ...REAL_TIME };
    if (TICKERS ?? FACT_SHEET) this.setTickerData({ ...TICKERS, ...FACT_SHEET });
    if (RISK_OVERVIEW) this.setRisk(RISK_OVERVIEW);
    const allocations = allocationSections.flatMap(([section, type]) =>
      sections[section] ? [[type, sections[section]] as const] : [],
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
