import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, Observable, Subject, firstValueFrom, of } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { TradeRecord } from '@protocol/trade/data';
import { TradeAnswerHeader } from '@protocol/trade/envelope';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { CacheParameters } from '@app/core/cache/cache-request';
import { CacheService } from '@app/core/cache/cache.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { PriceParameters } from '@app/core/price/price-parameters';
import { PriceService } from '@app/core/price/price.service';
import { AuthService } from '@app/core/session/auth.service';
import { TradeResponse } from '@app/core/trade/trade-response';
import { PriceMasterDataStore } from '../market-data/master-data/price-master-data-store';
import { ResponseMatch, matches } from './response-handler/response-match';
import { ModelUpdate, TradeStreamingResponseHandler } from './response-handler/trade-streaming-response-handler';

/** Hands answers of the trade back end to the stores that have registered for them. */
export class FakeAnswers {
  private readonly updaters: { readonly match: ResponseMatch; readonly update: ModelUpdate }[] = [];

  registerModelUpdater(match: ResponseMatch, update: ModelUpdate): void {
    this.updaters.push({ match, update });
  }

  /** Nobody waits for one of them. */
  getTradeResponseStream(): Observable<TradeResponse> {
    return NEVER;
  }

  receive(messageGroup: TradeMetaGroups, messageType: number, data: TradeRecord, header: TradeAnswerHeader = {}): void {
    const response = new TradeResponse({ header: { messageGroup, messageType, ...header }, data });
    for (const { match, update } of this.updaters) if (matches(match, response)) update(response);
  }
}

/** The device of a test. */
class FakeCache {
  readonly entries = new Map<string, unknown>();

  get({ token }: CacheParameters): Observable<unknown> {
    return of(this.entries.get(token) ?? null);
  }

  find(request: CacheParameters): Promise<unknown> {
    return firstValueFrom(this.get(request));
  }

  put({ token, data }: CacheParameters): Promise<boolean> {
    this.entries.set(token, data);
    return Promise.resolve(true);
  }
}

/** The user's preferences, with a word for each time they were saved. */
class FakePreferences {
  readonly values = new Map<string, string>();
  readonly saved: string[] = [];
  readonly lists = new Map<string, object>();
  readonly serverCopy = new Subject<true>();

  getPrefAsString(key: string): string {
    return this.values.get(key) ?? '';
  }

  getPrefAsInt(key: string): number {
    return Number(this.getPrefAsString(key));
  }

  setStringPref(key: string, value: string): void {
    this.values.set(key, value);
  }

  revision(): number {
    return this.values.size;
  }

  getPrefAsStringArray(key: string): unknown {
    return this.lists.get(key);
  }

  setStringPrefArray(key: string, value: object): void {
    this.lists.set(key, value);
  }

  savePreferences(immediately: boolean): void {
    this.saved.push(immediately ? 'at once' : 'later');
  }

  initialPrefResolveListner(): Observable<true> {
    return this.serverCopy;
  }
}

/** What the trade stores find around them in a test. */
export class TradingSurroundings {
  readonly answers = new FakeAnswers();
  readonly cache = new FakeCache();
  readonly console = fakeConsole();
  readonly preferences = new FakePreferences();
  readonly priceRequests: PriceParameters[] = [];

  readonly providers: Provider[] = [
    { provide: TradeStreamingResponseHandler, useValue: this.answers },
    { provide: CacheService, useValue: this.cache },
    { provide: CONSOLE, useValue: this.console },
    { provide: PreferenceService, useValue: this.preferences },
    { provide: AuthService, useValue: {} },
    {
      provide: PriceService,
      useValue: {
        sendToPrice: (_: boolean, __: number, parameters: PriceParameters) => this.priceRequests.push(parameters),
        ask: (_: CommonDataRequestKind, parameters: PriceParameters) => this.priceRequests.push(parameters),
      },
    },
  ];
}

/** Shares on GLF are quoted in fils, of which 1000 make a dinar. */
export function loadCurrencies(): void {
  const CD = [
    { currency: 'KWD', decimalPlaces: 3 },
    { currency: 'USD', decimalPlaces: 2 },
  ];
  const CDX = [{ priceCurrency: 'KWF', settlementCurrency: 'KWD', priceFactor: 1000 }];
  TestBed.inject(PriceMasterDataStore).updateMasterDataStore({ TKN: ['SYS', 'CD,CDX'], CD, CDX }, 'file');
}
