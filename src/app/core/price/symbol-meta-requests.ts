import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Channels } from '@protocol/codes/connections';
import { splitPriceToken } from '@protocol/price/answer';
import { symbolsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { inPieces, writePriceRequest } from '@protocol/price/request';
import { MAX_SYMBOLS_PER_REQUEST, readSymbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { CacheCategory } from '../cache/cache-category';
import { CacheService } from '../cache/cache.service';
import { AcceptedLogins } from '../connections/accepted-logins';
import { DataService } from '../connections/data.service';
import { CLOCK } from '../platform/browser';
import { SessionEndService } from '../events/session-end.service';
import { ParsedPriceAnswer } from './parsed-price-answer';
import { StreamingUtilService } from './streaming-util.service';

const COLLECTING_MS = 20;
const ANSWER = new RegExp(`"MT":"?${PriceMessageTypes.SymbolMeta}\\b`);
const HEAD_LENGTH = 100;

/**
 * Asks for the reference data of symbols. What the device knows is answered from there; the rest is collected for a
 * moment, because many small parts of a screen ask one by one.
 */
@Injectable({ providedIn: 'root' })
export class SymbolMetaRequests {
  private readonly cacheService = inject(CacheService);
  private readonly clock = inject(CLOCK);
  private readonly dataService = inject(DataService);
  private readonly restResponses = inject(StreamingUtilService).getRestResponseStream();

  /** Symbol keys to ask for, by token and language. */
  private readonly collected = new Map<string, string[]>();
  /** When a symbol was asked for, by token, language and key. */
  private readonly askedAt = new Map<string, number>();

  constructor() {
    // Whoever asks after an answer needs one of his own. Which symbols it was about is not worth reading the text twice.
    this.dataService
      .getResponseSteam()
      .pipe(takeUntilDestroyed())
      .subscribe(({ channel, data }) => {
        if (channel === Channels.PriceMeta && ANSWER.test(data.slice(0, HEAD_LENGTH))) this.askedAt.clear();
      });
    // What was under way when the line broke never comes.
    inject(AcceptedLogins)
      .on(Channels.PriceMeta)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.askedAt.clear();
      });
    inject(SessionEndService).onEnd(() => {
      this.collected.clear();
      this.askedAt.clear();
    });
  }

  request(keys: readonly string[], token: string, language: string): void {
    for (const key of new Set(keys)) void this.requestSymbol(key, token, language);
  }

  private async requestSymbol(key: string, token: string, language: string): Promise<void> {
    const cacheKey = [splitPriceToken(token)[0], ...(readSymbolKey(key) ?? [])].join('|');
    const request = { token: cacheKey, category: CacheCategory.CachedRequests, lan: language };
    const known = await this.cacheService.find<ParsedPriceAnswer>(request);
    if (known && symbolsIn(known['SYMS']).length) this.restResponses.next({ data: known });
    else this.collect(key, token, language);
  }

  /** A symbol whose answer is on its way is not asked for again. */
  private collect(key: string, token: string, language: string): void {
    const now = this.clock.now();
    const group = JSON.stringify([token, language]);
    const asked = this.askedAt.get(group + key);
    if (asked !== undefined && now - asked < TimeIntervals.TenSeconds) return;
    this.askedAt.set(group + key, now);
    const keys = this.collected.get(group);
    if (keys) {
      keys.push(key);
      return;
    }
    this.collected.set(group, [key]);
    setTimeout(() => {
      this.send(group, token, language);
    }, COLLECTING_MS);
  }

  private send(group: string, token: string, language: string): void {
    const keys = this.collected.get(group) ?? [];
    this.collected.delete(group);
    for (const syms of inPieces(keys, MAX_SYMBOLS_PER_REQUEST)) {
      const data = writePriceRequest(PriceMessageTypes.SymbolMeta, { syms, token }, language);
      this.dataService.sendToWs({ channel: Channels.PriceMeta, data });
    }
  }
}
