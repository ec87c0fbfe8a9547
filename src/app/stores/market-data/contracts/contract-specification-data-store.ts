import { Injectable, inject } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolIdentity } from '@protocol/price/records';
import { symbolKey } from '@protocol/price/symbol-key';
import { FrameBatch } from '@app/core/live/frame-batch';
import { recordsIn } from '@app/core/price/answer-sections';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/session/session-end.service';
import { DataStoreUtilService } from '../data-store-util.service';
import { StockEntity } from '../quotes/stock-entity';
import { ContractSpecification, createContractSpecification } from './contract-specification-entity';

const { ContractSpecification: TOKEN } = CommonDataTokens;

/** The terms of contracts for difference and currency pairs. Those of a symbol are asked for once. */
@Injectable({ providedIn: 'root' })
export class ContractSpecificationDataStore {
  private readonly frameBatch = inject(FrameBatch);
  private readonly priceService = inject(PriceService);
  private readonly specifications = new Map<string, ContractSpecification>();
  private readonly dataLoaded = new Subject<string>();

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.Store, ({ TKN, CONTRACT_SPEC }) => {
      if (TKN?.[0] === String(TOKEN)) this.takeSpecifications(recordsIn(CONTRACT_SPEC));
    });
    const reset = () => {
      this.specifications.clear();
    };
    inject(SessionEndService).onEnd(reset);
    inject(DataStoreUtilService).onLanguageChange(reset);
  }

  /** The symbol key of each specification that has arrived. */
  get dataLoadedObserver(): Observable<string> {
    return this.dataLoaded;
  }

  getOrAddContractSpecification(stock: StockEntity): ContractSpecification {
    const { exchangeCode, symbolCode, exgStock: key } = stock;
    const known = this.specifications.get(key);
    if (known) return known;
    const specification = createContractSpecification(stock);
    this.specifications.set(key, specification);
    const parameters = { exgSym: [exchangeCode, symbolCode] as const, token: TOKEN };
    const { CommonDataRequest } = PriceMessageTypes;
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, CommonDataRequest, CommonDataRequestKind.Store);
    return specification;
  }

  private takeSpecifications(records: readonly SymbolIdentity[]): void {
    for (const record of records) {
      const key = symbolKey(record.exchangeCode, record.symbolCode);
      const specification = this.specifications.get(key);
      if (!specification) continue;
      specification.setValues(record);
      this.frameBatch.add(specification);
      this.dataLoaded.next(key);
    }
  }
}
