import { Injectable, inject } from '@angular/core';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { symbolKey } from '@protocol/price/symbol-key';
import { FrameBatch } from '@app/core/live/frame-batch';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { StockEntity } from '../quotes/stock-entity';
import { ContractSpecification, createContractSpecification } from './contract-specification-entity';

const { Store } = CommonDataRequestKind;
const TOKEN = CommonDataTokens.ContractSpecification;

/** The terms of contracts for difference and currency pairs. */
@Injectable({ providedIn: 'root' })
export class ContractSpecificationDataStore {
  private readonly frameBatch = inject(FrameBatch);
  private readonly priceService = inject(PriceService);
  readonly specifications = new AskedOnce({
    key: (stock: StockEntity) => stock.exgStock,
    create: createContractSpecification,
    ask: ({ exchangeCode, symbolCode }) => {
      this.priceService.ask(Store, { exgSym: [exchangeCode, symbolCode], token: TOKEN });
    },
  });

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(Store, ({ TKN, STC, CONTRACT_SPEC = [] }) => {
      if (TKN?.[0] !== String(TOKEN)) return;
      if (CONTRACT_SPEC.length === 0) this.specifications.takeUnnamed(STC);
      for (const record of CONTRACT_SPEC) {
        this.specifications.take(symbolKey(record.exchangeCode, record.symbolCode), STC, specification => {
          specification.setValues(record);
          this.frameBatch.add(specification);
        });
      }
    });
  }

  getOrAddContractSpecification(stock: StockEntity): ContractSpecification {
    return this.specifications.get(stock);
  }
}
