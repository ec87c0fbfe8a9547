import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { ChartPeriod } from '@protocol/codes/market-data';
import { StoreSection } from '@protocol/price/store-records';
import { SymbolPair, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { FrameBatch } from '@app/core/live/frame-batch';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { resetWithUserOrLanguage } from '../content-reset';
import { LatestQuestion } from '../latest-question';
import { AllocationType, StoreProfileEntity, allocationTypes } from './store-profile-entity';

/** Everything that the profile of a product shows. */
export const storeSections: readonly StoreSection[] = [
  'REAL_TIME',
  'FACT_SHEET',
  'TICKERS',
  'BENCHMARK',
  'PROSPECT',
  'RISK_OVERVIEW',
  'ASSET_BY_INDUSTRY',
  'ASSET_BY_COUNTRY',
  'ASSET_BY_REGION',
  'ASSET_BY_CLASS',
  'PERFORMANCE',
  'EXPECTED_GROWTH',
  'ANNUALIZED_RETURN',
  'ACC_CASH_DEVIDEND',
  'TOP_HOLDINGS',
];

export interface AllocationWidgets {
  readonly id: string;
  /** One chart each. */
  readonly allocationTypes: readonly AllocationType[];
  readonly hasTopHoldings: boolean;
}

interface PerformanceQuestion {
  readonly product: SymbolPair;
  readonly period: ChartPeriod;
}

const { Store } = CommonDataRequestKind;
const PROVIDERS = ['WEINVEST'];
const ALLOCATION_PAGE = '28';

/** The products of the investment store, each one entity. */
@Injectable({ providedIn: 'root' })
export class StoreProfileDataStore {
  private static instance: StoreProfileDataStore | undefined;

  /** The product whose data has arrived; replays, and starts with null. */
  readonly $dataLoaded = new BehaviorSubject<StoreProfileEntity | null>(null);

  private readonly frameBatch = inject(FrameBatch);
  private readonly priceService = inject(PriceService);
  private readonly performanceUpdates = new Subject<StoreProfileEntity>();
  readonly products = new AskedOnce({
    key: (pair: SymbolPair) => symbolKey(...pair),
    create: pair => new StoreProfileEntity(pair),
    ask: (_pair, key, sections: readonly StoreSection[]) => {
      const apm = { CAT: sections, PRV: PROVIDERS };
      this.priceService.ask(Store, { syms: [key], period: ChartPeriod.OneYear, apm, token: key });
    },
    keepMs: TimeIntervals.OneMinute,
  });
  /** What has become of `requestPerformance`. */
  readonly performances = new LatestQuestion(({ product, period }: PerformanceQuestion, token) => {
    const apm = { CAT: ['PERFORMANCE'] satisfies StoreSection[], PRV: PROVIDERS };
    this.priceService.ask(Store, {
      syms: [symbolKey(...product)],
      period,
      apm,
      token: `${CommonDataTokens.StorePerformance}|${token}`,
    });
  });

  constructor() {
    StoreProfileDataStore.instance = this;
    inject(PriceAnswerHandlers).registerCommonDataHandler(Store, answer => {
      const [token = ''] = answer.TKN ?? [];
      if (token === String(CommonDataTokens.StorePerformance)) this.processPerformance(answer);
      else if (readSymbolKey(token)) this.processProfile(token, answer); // others say in their token what they are
    });
    resetWithUserOrLanguage(() => {
      this.$dataLoaded.next(null);
    });
  }

  static getInstance(): StoreProfileDataStore {
    if (!StoreProfileDataStore.instance) throw new Error('The store of product profiles has not been created yet');
    return StoreProfileDataStore.instance;
  }

  /** The product, at once. What is wanted of it and has not been asked for is requested. */
  getOrAddItem(pair: SymbolPair, sections: readonly StoreSection[] = storeSections): StoreProfileEntity {
    return this.products.get(pair, sections);
  }

  /** What a unit of a fund costs, which has no feed; undefined while nobody knows. Asking may have it loaded. */
  fundPrice(pair: SymbolPair): number | undefined {
    return this.products.getPatiently(pair, ['REAL_TIME']).live().headerData?.lastTradePrice;
  }

  /** Over another period than the year that comes with the profile; the product has it in `performanceOver(period)`. */
  requestPerformance(product: SymbolPair, period: ChartPeriod): void {
    this.performances.ask({ product, period });
  }

  getPerformanceChartDataUpdated$(): Observable<StoreProfileEntity> {
    return this.performanceUpdates;
  }

  /** What the page for allocation and top holdings consists of; undefined for any other widget. */
  allocationAndTopHoldingWidgetMeta(id: string): AllocationWidgets | undefined {
    return id === ALLOCATION_PAGE ? { id, allocationTypes, hasTopHoldings: true } : undefined;
  }

  private processPerformance({ TKN, STC, PERFORMANCE = [] }: CommonDataAnswer<typeof Store>): void {
    this.performances.take(TKN?.[1], STC, ({ product, period }) => {
      const entity = this.products.find(product);
      if (!entity) return;
      entity.setValues({ performances: { ...entity.performances, [period]: PERFORMANCE } });
      this.frameBatch.add(entity);
      this.performanceUpdates.next(entity);
    });
  }

  private processProfile(key: string, answer: CommonDataAnswer<typeof Store>): void {
    this.products.take(key, answer.STC, product => {
      product.setSections(answer);
      this.$dataLoaded.next(product);
      if (answer.PERFORMANCE) this.performanceUpdates.next(product);
    });
  }
}
