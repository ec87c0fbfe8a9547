import { Injectable, inject } from '@angular/core';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { SymbolSignalsEntity, readSignals } from './symbol-signals-entity';

const { BackLogSignal } = CommonDataRequestKind;

/** The trading signals of single symbols, for the pages about a stock. */
@Injectable({ providedIn: 'root' })
export class SignalDataStore {
  private readonly priceService = inject(PriceService);
  readonly stocks = new AskedOnce({
    key: (pair: SymbolPair) => symbolKey(...pair),
    create: pair => new SymbolSignalsEntity(pair),
    ask: (exgSym, token) => {
      this.priceService.ask(BackLogSignal, { exgSym, token });
    },
    keepMs: TimeIntervals.FiveMinutes,
  });

  constructor() {
    // The lists of whole exchanges come under another token and belong to the top stocks.
    inject(PriceAnswerHandlers).registerCommonDataHandler(BackLogSignal, ({ TKN, STC, SIGNALS }) => {
      this.stocks.take(TKN?.[0] ?? '', STC, stock => {
        stock.setValues(readSignals(SIGNALS));
      });
    });
  }

  getOrAddStock(pair: SymbolPair): SymbolSignalsEntity {
    return this.stocks.get(pair);
  }
}
