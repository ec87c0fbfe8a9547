import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { PriceAndYield } from '@protocol/price/store-records';
import { SymbolKey, SymbolPair, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { LatestQuestion } from '../latest-question';
import { BondProfileEntity } from './bond-profile-entity';

const { StoreFixedIncomeProfile } = CommonDataRequestKind;

/** A price of a bond, or a yield, of which the other one is wanted. */
export interface PriceOrYield {
  readonly bond: SymbolKey;
  readonly price?: number | undefined;
  readonly ytm?: number | undefined;
}

export interface ConvertedPrice extends PriceAndYield {
  readonly asked: PriceOrYield;
}

/** The bonds of the investment store, each one entity. */
@Injectable({ providedIn: 'root' })
export class StoreFixedIncomeProfileDataStore {
  /** Answers to `conversions`. */
  readonly priceAndYield$ = new Subject<ConvertedPrice>();

  private readonly priceService = inject(PriceService);
  readonly bonds = new AskedOnce({
    key: (pair: SymbolPair) => symbolKey(...pair),
    create: pair => new BondProfileEntity(pair),
    ask: (_pair, key) => {
      this.priceService.ask(StoreFixedIncomeProfile, { syms: [key], token: key });
    },
    keepMs: TimeIntervals.OneMinute, // it holds prices too
  });
  readonly conversions = new LatestQuestion(({ bond, price, ytm }: PriceOrYield, token) => {
    const value = price === undefined ? { YTM: String(ytm) } : { PRESENT: String(price) };
    this.priceService.ask(StoreFixedIncomeProfile, {
      apm: { CAT: ['YTM_PRICE'], ...value },
      syms: [bond],
      token: `${CommonDataTokens.YtmPrice}|${token}`,
    });
  });

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(StoreFixedIncomeProfile, answer => {
      if (answer.TKN?.[0] !== CommonDataTokens.YtmPrice) this.processProfile(answer);
      else this.takeConversion(answer);
    });
  }

  /** The bond, at once; its data is asked for the first time. */
  getOrAddItem(pair: SymbolPair): BondProfileEntity {
    return this.bonds.get(pair);
  }

  private takeConversion({ TKN, STC, YTM_PRICE }: CommonDataAnswer<typeof StoreFixedIncomeProfile>): void {
    this.conversions.take(TKN?.[1], STC, asked => {
      if (YTM_PRICE) this.priceAndYield$.next({ ...YTM_PRICE, asked });
    });
  }

  private processProfile(answer: CommonDataAnswer<typeof StoreFixedIncomeProfile>): void {
    const { TKN, STC, PROFILE, midPriceChartData = [], midYTMChartData = [] } = answer;
    const [token = ''] = TKN ?? [];
    const key = PROFILE && !readSymbolKey(token) ? symbolKey(PROFILE.exchangeCode, PROFILE.symbolCode) : token;
    this.bonds.take(key, STC, bond => {
      if (PROFILE) bond.setProfile({ ...PROFILE, midPriceChartData, midYTMChartData });
    });
  }
}
