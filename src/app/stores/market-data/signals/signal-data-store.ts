import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { resetWithUserOrLanguage } from '../content-reset';
import { SymbolSignalsEntity } from './symbol-signals-entity';

/** The trading signals of single symbols, for the pages about a stock. */
@Injectable({ providedIn: 'root' })
export class SignalDataStore {
  private readonly priceService = inject(PriceService);
  private readonly stocks = new Map<string, SymbolSignalsEntity>();
  private readonly dataLoaded = new BehaviorSubject(false);

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.BackLogSignal, answer => {
      this.processSignals(answer);
    });
    resetWithUserOrLanguage(() => {
      this.stocks.clear();
      this.dataLoaded.next(false);
    });
  }

  /** The signals of a symbol, which are asked for the first time. */
  getOrAddStock(pair: SymbolPair): SymbolSignalsEntity {
    const token = symbolKey(...pair);
    let stock = this.stocks.get(token);
    if (!stock) {
      this.stocks.set(token, (stock = new SymbolSignalsEntity(pair)));
      this.dataLoaded.next(false);
      this.request({ exgSym: pair, token });
    }
    return stock;
  }

  /** True once the signals of the last symbol are there; replays. */
  getDataLoadedObserver(): Observable<boolean> {
    return this.dataLoaded;
  }

  private request(parameters: { readonly exgSym: SymbolPair; readonly token: string }): void {
    const { BackLogSignal } = CommonDataRequestKind;
    const { CommonDataRequest } = PriceMessageTypes;
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, CommonDataRequest, BackLogSignal);
  }

  /** The lists of whole exchanges come under another token and belong to the top stocks. */
  private processSignals({ TKN, STC, SIGNALS }: ParsedPriceAnswer): void {
    const token = TKN?.[0] ?? '';
    const stock = this.stocks.get(token);
    if (!stock) return;
    if (STC === Number(PriceAnswerStatus.Failed)) {
      this.stocks.delete(token);
      return;
    }
    if (SIGNALS) stock.setValues(SIGNALS);
    this.dataLoaded.next(true);
  }
}
