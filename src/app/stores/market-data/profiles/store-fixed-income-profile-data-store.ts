import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { PriceAndYield } from '@protocol/price/store-records';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { BondProfileEntity } from './bond-profile-entity';

const { StoreFixedIncomeProfile } = CommonDataRequestKind;

/** The bonds of the investment store, each one entity. */
@Injectable({ providedIn: 'root' })
export class StoreFixedIncomeProfileDataStore {
  /** Answers to the conversion of a price into a yield, or back. */
  readonly priceAndYield$ = new Subject<PriceAndYield>();

  private readonly priceService = inject(PriceService);
  readonly bonds = new AskedOnce({
    key: (pair: SymbolPair) => symbolKey(...pair),
    create: pair => new BondProfileEntity(pair),
    ask: (_pair, key) => {
      this.priceService.ask(StoreFixedIncomeProfile, { syms: [key], token: key });
    },
  });

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(StoreFixedIncomeProfile, answer => {
      if (answer.TKN?.[0] !== CommonDataTokens.YtmPrice) this.processProfile(answer);
      else if (answer.YTM_PRICE) this.priceAndYield$.next(answer.YTM_PRICE);
    });
  }

  /** The bond, at once; its data is asked for the first time. */
  getOrAddItem(pair: SymbolPair): BondProfileEntity {
    return this.bonds.get(pair);
  }

  private processProfile(answer: CommonDataAnswer<typeof StoreFixedIncomeProfile>): void {
    const { TKN, STC, PROFILE, midPriceChartData = [], midYTMChartData = [] } = answer;
    const key = PROFILE ? symbolKey(PROFILE.exchangeCode, PROFILE.symbolCode) : (TKN?.[0] ?? '');
    this.bonds.take(key, STC, bond => {
      if (PROFILE) bond.setProfile({ ...PROFILE, midPriceChartData, midYTMChartData });
    });
  }
}
