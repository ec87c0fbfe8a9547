import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { SymbolRecord } from '@protocol/price/records';
import { signalFields } from '@app/core/platform/signal-fields';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { resetWithUserOrLanguage } from '../content-reset';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { StockEntity } from '../quotes/stock-entity';

const promotedFields = () => ({
  topTradedSymbols: [] as readonly StockEntity[],
  newestAddedSymbols: [] as readonly StockEntity[],
});

/** Where the answer to each token belongs. */
const fieldsByToken: Readonly<Record<string, keyof ReturnType<typeof promotedFields> | undefined>> = {
  [CommonDataTokens.TopTradedSymbols]: 'topTradedSymbols',
  [CommonDataTokens.NewstAddedSymbols]: 'newestAddedSymbols',
};

/** The products that the store puts forward. */
@Injectable({ providedIn: 'root' })
export class StoreOverviewDataStore extends signalFields(promotedFields) {
  /** True each time products have arrived; replays. */
  readonly $dataLoaded = new BehaviorSubject(false);

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceService = inject(PriceService);

  constructor() {
    super();
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.Store, ({ TKN, SYMS }) => {
      const field = fieldsByToken[TKN?.[0] ?? ''];
      if (!field || !SYMS) return;
      this[field] = SYMS.map(record => this.productOf(record));
      this.$dataLoaded.next(true);
    });
    resetWithUserOrLanguage(() => {
      Object.assign(this, promotedFields());
      this.$dataLoaded.next(false);
    });
  }

  requestTopTradedSymbols(): void {
    this.request(CommonDataTokens.TopTradedSymbols);
  }

  requestNewestAddedSymbols(): void {
    this.request(CommonDataTokens.NewstAddedSymbols);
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
