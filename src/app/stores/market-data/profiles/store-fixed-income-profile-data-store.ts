import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { BondProfileRecord } from '@protocol/price/store-records';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { resetWithUserOrLanguage } from '../content-reset';
import { BondHistoryPoint, BondProfileEntity } from './bond-profile-entity';

/** The price and the yield of a bond that belong together. */
export interface PriceAndYield {
  readonly price: number;
  readonly ytm: number;
}

/** The bonds of the investment store, each one entity. */
@Injectable({ providedIn: 'root' })
export class StoreFixedIncomeProfileDataStore {
  /** True each time the data of a bond has arrived; replays. */
  readonly $dataLoaded = new BehaviorSubject(false);
  /** Answers to the conversion of a price into a yield, or back. */
  readonly priceAndYield$ = new Subject<PriceAndYield>();

  private readonly priceService = inject(PriceService);
  private readonly bonds = new Map<string, BondProfileEntity>();
  private readonly requested = new Set<string>();

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.StoreFixedIncomeProfile, answer => {
      if (answer.TKN?.[0] === CommonDataTokens.YtmPrice) this.processConversion(answer);
      else this.processProfile(answer);
    });
    resetWithUserOrLanguage(() => {
      this.bonds.clear();
      this.requested.clear();
      this.$dataLoaded.next(false);
    });
  }

  /** The bond, at once; its data is asked for the first time. */
  getOrAddItem(pair: SymbolPair): BondProfileEntity {
    const key = symbolKey(...pair);
    let bond = this.bonds.get(key);
    if (!bond) this.bonds.set(key, (bond = new BondProfileEntity(pair)));
    if (!this.requested.has(key)) {
      this.requested.add(key);
      this.request(key);
    }
    return bond;
  }

  getDataLoadedObs(): Observable<boolean> {
    return this.$dataLoaded;
  }

  private request(key: string): void {
    const parameters = { syms: [key], token: key };
    const kind = CommonDataRequestKind.StoreFixedIncomeProfile;
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.CommonDataRequest, kind);
  }

  private processProfile(answer: ParsedPriceAnswer): void {
    const profile = answer['PROFILE'] as BondProfileRecord | undefined;
    const key = profile ? symbolKey(profile.exchangeCode, profile.symbolCode) : (answer.TKN?.[0] ?? '');
    if (answer.STC === Number(PriceAnswerStatus.Failed)) this.requested.delete(key);
    if (!profile) return;
    this.bonds.get(key)?.setProfile({
      ...profile,
      midPriceChartData: recordsIn<BondHistoryPoint>(answer['midPriceChartData']),
      midYTMChartData: recordsIn<BondHistoryPoint>(answer['midYTMChartData']),
    });
    this.$dataLoaded.next(true);
  }

  private processConversion(answer: ParsedPriceAnswer): void {
    const values = answer['YTM_PRICE'] as PriceAndYield | undefined;
    if (values) this.priceAndYield$.next(values);
  }
}
