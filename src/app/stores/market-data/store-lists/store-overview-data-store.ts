import { Injectable, WritableSignal, inject, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { SymbolRecord } from '@protocol/price/records';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { resetWithUserOrLanguage } from '../content-reset';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { StockEntity } from '../quotes/stock-entity';

/** The products that the store puts forward. */
@Injectable({ providedIn: 'root' })
export class StoreOverviewDataStore {
  /** True each time products have arrived; replays. */
  readonly $dataLoaded = new BehaviorSubject(false);

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceService = inject(PriceService);
  private readonly topTraded = signal<readonly StockEntity[]>([]);
  private readonly newestAdded = signal<readonly StockEntity[]>([]);

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.Store, ({ TKN, SYMS }) => {
      const list = this.listOf(TKN?.[0]);
      if (!list || !SYMS) return;
      list.set(SYMS.map(record => this.productOf(record)));
      this.$dataLoaded.next(true);
    });
    resetWithUserOrLanguage(() => {
      this.topTraded.set([]);
      this.newestAdded.set([]);
      this.$dataLoaded.next(false);
    });
  }

  get topTradedSymbols(): readonly StockEntity[] {
    return this.topTraded();
  }

  get newestAddedSymbols(): readonly StockEntity[] {
    return this.newestAdded();
  }

  requestTopTradedSymbols(): void {
    this.request(CommonDataTokens.TopTradedSymbols);
  }

  requestNewestAddedSymbols(): void {
    this.request(CommonDataTokens.NewstAddedSymbols);
  }

  /** Where the answer to a token belongs. */
  private listOf(token: string | undefined): WritableSignal<readonly StockEntity[]> | undefined {
    if (token === CommonDataTokens.TopTradedSymbols) return this.topTraded;
    return token === CommonDataTokens.NewstAddedSymbols ? this.newestAdded : undefined;
  }

  private request(token: CommonDataTokens): void {
    this.priceService.ask(CommonDataRequestKind.Store, { token });
  }

  private productOf(record: SymbolRecord): StockEntity {
    const stock = this.exchangeDataStore.getOrAddStock([record.exchangeCode, record.symbolCode]);
    stock.setReferenceData(record);
    return stock;
  }
}
