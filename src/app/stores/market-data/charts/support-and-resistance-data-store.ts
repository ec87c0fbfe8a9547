import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { generateKey } from '@app/core/formatting/keys';
import { recordsIn } from '@app/core/price/answer-sections';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/session/session-end.service';

const TOKEN = 'sr';

export enum PriceBandType {
  Support = 0,
  Resistance = 1,
}

/** A range in which a price has turned before. */
export interface PriceBand {
  readonly type: PriceBandType;
  readonly min: number;
  readonly max: number;
  readonly levelValue: number;
}

export interface PriceBandSet {
  dataArray: readonly PriceBand[];
  /** Emits each time the set has been filled. */
  readonly updateNotifier: Subject<void>;
}

/** Support and resistance of symbols, by the size of the candles in which they were found. */
@Injectable({ providedIn: 'root' })
export class SupportAndResistanceDataStore {
  private readonly priceService = inject(PriceService);
  private readonly sets = new Map<string, PriceBandSet>();

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.Store, ({ TKN, BANDS }) => {
      const [token, key = ''] = TKN ?? [];
      const set = token === TOKEN ? this.sets.get(key) : undefined;
      if (!set) return;
      set.dataArray = recordsIn<PriceBand>(BANDS);
      set.updateNotifier.next();
    });
    inject(SessionEndService).onEnd(() => {
      this.sets.clear();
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
    const key = generateKey(exchangeCode, symbolCode, option, frequency);
    const known = this.sets.get(key);
    if (known || !request) return known;
    const set: PriceBandSet = { dataArray: [], updateNotifier: new Subject() };
    this.sets.set(key, set);
    const parameters = {
      exgSym: [exchangeCode, symbolCode] as const,
      frequency,
      token: `${TOKEN}|${key}`,
      apm: option === undefined ? undefined : { OPTION: option },
    };
    const { CommonDataRequest } = PriceMessageTypes;
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, CommonDataRequest, CommonDataRequestKind.Store);
    return set;
  }
}
