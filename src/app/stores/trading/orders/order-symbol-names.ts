import { Injectable, effect, inject } from '@angular/core';
import { Observable, Subject, Subscription } from 'rxjs';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { ReferenceDataService } from '../../market-data/quotes/reference-data.service';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { treasuryBillName } from '../user/treasury-bills';
import { BuiltPortfolioNames } from './built-portfolio-names';

/** Under which built portfolios are ordered, each by the number of its draft. */
export const BUILT_PORTFOLIOS = 'ROVO';

/** Orders may be in symbols of which nothing is known yet: asks for their reference data, once a symbol. */
@Injectable({ providedIn: 'root' })
export class OrderSymbolNames {
  private readonly builtPortfolioNames = inject(BuiltPortfolioNames);
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly texts = injectTexts();
  private readonly waiting = new Map<StockEntity, Subscription>();
  private readonly loaded = new Subject<StockEntity>();

  constructor() {
    const exchangeDataStore = inject(ExchangeDataStore);
    const tradeUserDataStore = inject(TradeUserDataStore);
    // No market knows treasury bills, and they may come after the orders.
    effect(() => {
      for (const bill of tradeUserDataStore.treasurySymbolList) {
        const stock = exchangeDataStore.getOrAddStock([bill.exchange, bill.symbol]);
        stock.setValues({ dispCode: treasuryBillName(bill, this.texts) });
        this.loaded.next(stock);
      }
    });
  }

  /** The stocks whose names have arrived. */
  get loadedStocks(): Observable<StockEntity> {
    return this.loaded;
  }

  request(stock: StockEntity): void {
    if (stock.exchangeCode === BUILT_PORTFOLIOS) {
      const [draftId = ''] = stock.symbolCode.split('.');
      // No market knows it.
      stock.dispCode = this.builtPortfolioNames.nameOf(draftId) || `${this.texts.PORTFOLIO} ${draftId}`;
      return;
    }
    if (stock.isMetaLoaded || this.waiting.has(stock)) return;
    const wait = this.referenceDataService.whenLoaded([stock.exchangeCode, stock.symbolCode], () => {
      this.waiting.delete(stock);
      this.loaded.next(stock);
    });
    this.waiting.set(stock, wait);
  }

  /** Whoever comes after this session asks anew. */
  stopWaiting(): void {
    for (const wait of this.waiting.values()) wait.unsubscribe();
    this.waiting.clear();
  }
}
