import { Injectable, inject, untracked } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { ChartPeriod } from '@protocol/codes/market-data';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { StoreSection } from '@protocol/price/store-records';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { FrameBatch } from '@app/core/live/frame-batch';
import { CLOCK } from '@app/core/platform/browser';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { fundPrices } from '../../trading/holdings/fund-prices';
import { resetWithUserOrLanguage } from '../content-reset';
import { AllocationType, StoreProfileEntity, StoreSections, allocationTypes } from './store-profile-entity';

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

const PROVIDER = 'WEINVEST';
const ALLOCATION_PAGE = '28';

/** The products of the investment store, each one entity. */
@Injectable({ providedIn: 'root' })
export class StoreProfileDataStore {
  private static instance: StoreProfileDataStore | undefined;

  /** The product whose data has arrived; replays, and starts with null. */
  readonly $dataLoaded = new BehaviorSubject<StoreProfileEntity | null>(null);

  private readonly clock = inject(CLOCK);
  private readonly frameBatch = inject(FrameBatch);
  private readonly priceService = inject(PriceService);
  private readonly performanceUpdates = new Subject<StoreProfileEntity>();
  private readonly products = new Map<string, StoreProfileEntity>();
  /** Sections asked for, by product. */
  private readonly requested = new Map<string, Set<string>>();
  /** When the last request for a product failed. */
  private readonly failures = new Map<string, number>();

  constructor() {
    StoreProfileDataStore.instance = this;
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.Store, answer => {
      if (isProfile(answer)) this.processProfile(answer);
    });
    resetWithUserOrLanguage(() => {
      this.products.clear();
      this.requested.clear();
      this.failures.clear();
      this.$dataLoaded.next(null);
    });
    // Holdings ask while they are being shown, where nothing else may change: hence untracked.
    fundPrices.lastTradePrice = (exchangeCode, symbolCode) =>
      untracked(() => this.productToValue([exchangeCode, symbolCode])).headerData?.lastTradePrice;
  }

  static getInstance(): StoreProfileDataStore {
    if (!StoreProfileDataStore.instance) throw new Error('The store of product profiles has not been created yet');
    return StoreProfileDataStore.instance;
  }

  /** The product, at once. What is wanted of it and has not been asked for is requested. */
  getOrAddItem(pair: SymbolPair, sections: readonly StoreSection[] = storeSections): StoreProfileEntity {
    const key = symbolKey(...pair);
    let product = this.products.get(key);
    if (!product) this.products.set(key, (product = new StoreProfileEntity(pair)));
    const known = this.requested.get(key) ?? new Set();
    const missing = sections.filter(section => !known.has(section));
    if (missing.length) {
      this.requested.set(key, new Set([...known, ...missing]));
      this.request(key, missing);
    }
    return product;
  }

  getPerformanceChartDataUpdated$(): Observable<StoreProfileEntity> {
    return this.performanceUpdates;
  }

  /** What the page for allocation and top holdings consists of; undefined for any other widget. */
  allocationAndTopHoldingWidgetMeta(id: string): AllocationWidgets | undefined {
    return id === ALLOCATION_PAGE ? { id, allocationTypes, hasTopHoldings: true } : undefined;
  }

  /** Holdings are valued many times a second: a back end that fails must not be asked each time. */
  private productToValue(pair: SymbolPair): StoreProfileEntity {
    const key = symbolKey(...pair);
    const hasJustFailed = this.clock.now() - (this.failures.get(key) ?? 0) < TimeIntervals.TenSeconds;
    return (hasJustFailed ? this.products.get(key) : undefined) ?? this.getOrAddItem(pair, ['REAL_TIME']);
  }

  private request(key: string, sections: readonly StoreSection[]): void {
    const parameters = { syms: [key], period: ChartPeriod.OneYear, apm: { CAT: sections, PRV: PROVIDER } };
    const { CommonDataRequest } = PriceMessageTypes;
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, CommonDataRequest, CommonDataRequestKind.Store);
  }

  private processProfile(answer: ParsedPriceAnswer): void {
    const key = String(answer['SYM']);
    const product = this.products.get(key);
    if (!product) return;
    if (answer.STC === Number(PriceAnswerStatus.Failed)) {
      this.requested.delete(key); // the next one who asks tries again
      this.failures.set(key, this.clock.now());
    }
    product.setSections(answer as StoreSections);
    this.frameBatch.add(product);
    this.$dataLoaded.next(product);
    if (answer['PERFORMANCE']) this.performanceUpdates.next(product);
  }
}

/** Other answers about the store say in their token what they are. */
function isProfile({ TKN, SYM }: ParsedPriceAnswer): boolean {
  return typeof SYM === 'string' && [undefined, CommonDataTokens.Default].includes(TKN?.[0] as CommonDataTokens);
}
