import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, Subject, filter } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { CacheService } from '@app/core/cache/cache.service';
import { ConnectionData } from '@app/core/connections/connection';
import { DataService } from '@app/core/connections/data.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { StreamingUtilService } from '@app/core/price/streaming-util.service';
import { AlertsDataStore } from '../alerts/alerts-data-store';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { StoreProfileDataStore } from '../profiles/store-profile-data-store';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { QuoteOrder } from '../quotes/quote-order';
import { cachedAnswers } from './cached-answers';
import { failureDetails } from './failure-details';
import { marketDataHandlers, quoteTypes } from './market-data-handlers';
import { PriceProtocolParser } from './price-protocol-parser';
import { isPulse } from './pulse';
import { pushFeedFrame } from './push-feed-frame';

const CATEGORY = 'PriceStreamingResponseHandler';
const snapshotTypes: ReadonlySet<PriceMessageTypes> = new Set(quoteTypes);

/** The one place where answers of the price back end enter the application, from whatever source. */
@Injectable({ providedIn: 'root' })
export class PriceStreamingResponseHandler {
  /** Each answer once the stores have it, for whoever waits for one. */
  readonly appliedAnswers = new Subject<ParsedPriceAnswer>();

  private readonly cacheService = inject(CacheService);
  private readonly dataService = inject(DataService);
  private readonly handlers = inject(PriceAnswerHandlers);
  private readonly loggerService = inject(LoggerService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly streamingUtilService = inject(StreamingUtilService);
  private readonly priceProtocolParser = new PriceProtocolParser();

  constructor() {
    const quoteOrder = new QuoteOrder();
    const isPrice = (channel: Channels) => channel === Channels.Price;
    this.dataService.loggedIn$.pipe(filter(isPrice), takeUntilDestroyed()).subscribe(() => {
      quoteOrder.beginLine();
    });
    const table = marketDataHandlers(inject(ExchangeDataStore), inject(PriceMasterDataStore), quoteOrder);
    for (const [answerTypes, handler] of table) this.handlers.registerPriceHandler(answerTypes, handler);
    // No screen creates these in time: alerts go off unasked, and holdings of funds are valued by the store's prices.
    inject(AlertsDataStore);
    inject(StoreProfileDataStore);
    this.initiatePriceResponseStream();
    this.subscribeForLightStreamerFeed();
    this.subscribeForRestResponseStream();
  }

  /** Quotes as they are applied; order tickets wait here for the first one of their symbol. */
  getSymolSnapshotStream(): Observable<ParsedPriceAnswer> {
    return this.appliedAnswers.pipe(filter(answer => snapshotTypes.has(answer.MT) && !!answer['symbolCode']));
  }

  /** The answers in a frame; none when it can't be read. */
  processPriceResponseStream({ channel, data }: ConnectionData): ParsedPriceAnswer[] {
    try {
      return this.priceProtocolParser.processPriceResponse(JSON.parse(data));
    } catch (error) {
      const details = failureDetails(data, error);
      this.loggerService.logError('Process Price Response Failed: ', CATEGORY, { channel, ...details });
      return [];
    }
  }

  /** Keeps on the device what need not be asked for again. */
  updateCache(answer: ParsedPriceAnswer): void {
    try {
      for (const entry of cachedAnswers(answer)) void this.cacheService.put(entry);
    } catch (error) {
      this.reportAnswer('Updating price cache Failed: ', answer, error);
    }
  }

  /** Hands an answer to the stores that take its type; one that fails does not keep it from the others. */
  updatePriceModel(answer: ParsedPriceAnswer): void {
    const handlers = this.handlers.find(answer);
    if (handlers.length === 0 && answer.MT !== PriceMessageTypes.Login) {
      this.loggerService.logWarning(
        'Nobody takes an answer',
        CATEGORY,
        failureDetails(JSON.stringify(answer), undefined),
      );
    }
    for (const handle of handlers) {
      try {
        handle(answer);
      } catch (error) {
        this.reportAnswer('Updating price model Failed: ', answer, error);
      }
    }
    this.appliedAnswers.next(answer);
  }

  private initiatePriceResponseStream(): void {
    this.dataService
      .getResponseSteam()
      .pipe(takeUntilDestroyed())
      .subscribe(item => {
        if (item.channel !== Channels.Price && item.channel !== Channels.PriceMeta) return;
        if (!this.dropPulse(item.data)) this.applyAll(this.processPriceResponseStream(item));
      });
    this.cacheService
      .getCacheResponseStream()
      .pipe(takeUntilDestroyed())
      .subscribe(answer => {
        if (answer) this.updatePriceModel(answer as ParsedPriceAnswer);
      });
  }

  private subscribeForLightStreamerFeed(): void {
    this.priceHelperService.lightStreamerResponseStream$.pipe(takeUntilDestroyed()).subscribe(update => {
      const frame = pushFeedFrame(update);
      if (!frame) return;
      for (const answer of this.priceProtocolParser.processPriceResponse(frame)) this.updatePriceModel(answer);
    });
  }

  private subscribeForRestResponseStream(): void {
    this.streamingUtilService
      .getRestResponseStream()
      .pipe(takeUntilDestroyed())
      .subscribe(item => {
        if ('length' in item) this.applyAll(item.map(answer => this.priceProtocolParser.checkAnswer(answer)));
        else if (item.data && !this.dropPulse(item.data)) {
          this.updatePriceModel(this.priceProtocolParser.checkAnswer(item.data));
        }
      });
  }

  private applyAll(answers: readonly ParsedPriceAnswer[]): void {
    for (const answer of answers) {
      this.updateCache(answer);
      this.updatePriceModel(answer);
    }
  }

  private dropPulse(data: unknown): boolean {
    if (!isPulse(data)) return false;
    this.loggerService.logDebug('Pulse Received', CATEGORY);
    return true;
  }

  private reportAnswer(message: string, answer: ParsedPriceAnswer, error: unknown): void {
    this.loggerService.logError(message, CATEGORY, failureDetails(JSON.stringify(answer), error));
  }
}
