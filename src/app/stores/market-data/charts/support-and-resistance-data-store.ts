import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceBand } from '@protocol/price/store-records';
import { SymbolPair } from '@protocol/price/symbol-key';
import { generateKey } from '@app/core/formatting/keys';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';

const { Store } = CommonDataRequestKind;
const TOKEN = 'sr';

export interface PriceBandSet {
  dataArray: readonly PriceBand[];
  /** Emits each time the set has been filled. */
  readonly updateNotifier: Subject<void>;
}

interface BandRequest {
  readonly exgSym: SymbolPair;
  readonly option: string | number | undefined;
  /** The size of the candles in which the bands are found. */
  readonly frequency: string;
}

/** Support and resistance of symbols. */
@Injectable({ providedIn: 'root' })
export class SupportAndResistanceDataStore {
  private readonly priceService = inject(PriceService);
  readonly sets = new AskedOnce({
    key: ({ exgSym, option, frequency }: BandRequest) => generateKey(...exgSym, option, frequency),
    create: (): PriceBandSet => ({ dataArray: [], updateNotifier: new Subject() }),
    ask: ({ exgSym, option, frequency }, key) => {
      const apm = option === undefined ? undefined : { OPTION: option };
      this.priceService.ask(Store, { exgSym, frequency, token: `${TOKEN}|${key}`, apm });
    },
  });

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(Store, ({ TKN, STC, BANDS = [] }) => {
      const [token, key = ''] = TKN ?? [];
      if (token !== TOKEN) return;
      this.sets.take(key, STC, set => {
        set.dataArray = BANDS;
        set.updateNotifier.next();
      });
    });
  }

  /** The bands that are known; with `request` a set that is filled as soon as its answer is there. */
  getSupportAndResistanceData(
    exchangeCode: string,
    symbolCode: string,
    request: boolean,
    option: string | number | undefined,
    frequency: string,
  ): PriceBandSet | undefined {
    const bands: BandRequest = { exgSym: [exchangeCode, symbolCode], option, frequency };
    return request ? this.sets.get(bands) : this.sets.find(bands);
  }
}
