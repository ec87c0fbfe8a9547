/*
 * Asks for two lists of products, the newest and the most traded, and keeps them apart by token.
 * Requesting and reading are separate steps: the getters ask for nothing and give an empty list
 * until an answer has come. Records of an answer become stock entities of ExchangeDataStore,
 * filled with the reference data they bring.
 */
import { Injectable, inject } from '@angular/core';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { SymbolRecord } from '@protocol/price/records';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '@app/stores/market-data/asked-once';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';

const { Store } = CommonDataRequestKind;
type PromotedList = typeof CommonDataTokens.NewstAddedSymbols | typeof CommonDataTokens.TopTradedSymbols;

const none: readonly StockEntity[] = [];

/** The products that the store puts forward. */
@Injectable({ providedIn: 'root' })
export class StoreOverviewDataStore {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceService = inject(PriceService);
  /**
   * The token is key and request in one, so an answer finds its list by the token it brings back.
   */
  readonly lists = new AskedOnce({
    key: (list: PromotedList): string => list,
    create: () => ({ products: none }),
    ask: (_list, token) => {
      this.priceService.ask(Store, { token });
    },
  });

  constructor() {
    // An answer without SYMS empties its list, since the products are replaced and not added to.
    inject(PriceAnswerHandlers).registerCommonDataHandler(Store, ({ TKN, STC, SYMS = [] }) => {
      this.lists.take(TKN?.[0] ?? '', STC, list => {
        list.products = SYMS.map(record => this.productOf(record));
      });
    });
  }

  get topTradedSymbols(): readonly StockEntity[] {
    return this.productsOf(CommonDataTokens.TopTradedSymbols);
  }

  get newestAddedSymbols(): readonly StockEntity[] {
    return this.productsOf(CommonDataTokens.NewstAddedSymbols);
  }

  requestTopTradedSymbols(): void {
    this.lists.get(CommonDataTokens.TopTradedSymbols);
  }

  requestNewestAddedSymbols(): void {
    this.lists.get(CommonDataTokens.NewstAddedSymbols);
  }

  /** Redraws the calling template with each answer. */
  private productsOf(list: PromotedList): readonly StockEntity[] {
    // Called for the signal it reads, not for its result: products is a plain field, and assigning
    // it alone would notify no reader.
    this.lists.stateOf(list);
    return this.lists.find(list)?.products ?? none;
  }

  private productOf(record: SymbolRecord): StockEntity {
    const stock = this.exchangeDataStore.getOrAddStock([record.exchangeCode, record.symbolCode]);
    stock.setReferenceData(record);
    return stock;
  }
}
