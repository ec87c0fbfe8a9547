import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { buildPriceRequest } from '@protocol/price/request';
import { TimeIntervals } from '@app/config/time-intervals';
import { ConnectionStatus } from '@app/constants/connections';
import { ConnectionState, DataService } from '../connections/data.service';
import { LocalizationService } from '../localization/localization.service';
import { SessionEndService } from '../events/session-end.service';
import { feedItems, feedRequests, requestedType } from './feed-items';
import { FeedStarts } from './feed-starts';
import { markInitialPreferences } from './initial-preferences';
import { ParsedPriceAnswer } from './parsed-price-answer';
import { PriceParameters } from './price-parameters';
import { PriceRequestGenerator } from './price-request-generator';
import { PriceSubscriptions } from './price-subscriptions';
import { ReferenceDataRequests } from './reference-data-requests';
import { SearchServices } from './search-services/search-services';
import { SearchServicesRequest } from './search-services/search-services-request';

/** Sends every request to the price back end. Answers reach the stores, which tell their readers. */
@Injectable({ providedIn: 'root' })
export class PriceService {
  private readonly dataService = inject(DataService);
  private readonly localizationService = inject(LocalizationService);
  private readonly referenceDataRequests = inject(ReferenceDataRequests);
  private readonly searchServices = inject(SearchServices);
  private readonly generator = PriceRequestGenerator.getInstance();

  private readonly feedStarts = inject(FeedStarts).starts;
  private readonly subscriptions = new PriceSubscriptions();
  /** Releases that wait, so that a widget which takes the same feed again at once keeps it. */
  private readonly _pendingTimeoutList = new Set<ReturnType<typeof setTimeout>>();

  constructor() {
    const { loggedIn$, statusStream$ } = this.dataService;
    loggedIn$.pipe(filter(isPriceChannel), takeUntilDestroyed()).subscribe(() => {
      this.subscribeAgain();
    });
    const isLoss = ({ channel, value }: ConnectionState) =>
      channel === Channels.Price && value !== ConnectionStatus.Connected;
    statusStream$.pipe(filter(isLoss), takeUntilDestroyed()).subscribe(() => {
      this.dropPendingReleases();
    });
    inject(SessionEndService).onEnd(() => {
      this.dropPendingReleases();
      this.subscriptions.clear();
    });
  }

  /**
   * Sends a request, or on the `Price` channel takes a feed (`subscribe` true) or lets go of it (false). A feed ends some
   * seconds after the last of its holders has let go.
   */
  sendToPrice(
    subscribe: boolean,
    channel: Channels,
    parameters: PriceParameters,
    type: PriceMessageTypes,
    kind?: CommonDataRequestKind,
    language?: string,
  ): void {
    if (channel !== Channels.Price) {
      this.validateAndSendToPrice(subscribe, channel, parameters, type, kind, language);
    } else if (subscribe) {
      this.takeFeeds(requestedType(type), feedItems(parameters));
    } else {
      this.releaseFeeds(requestedType(type), feedItems(parameters));
    }
  }

  /** Asks for data of this kind once; the answer reaches the store that has registered for it. */
  ask(kind: CommonDataRequestKind, parameters: PriceParameters): void {
    this.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.CommonDataRequest, kind);
  }

  /** Sends at once, without regard to who else holds a feed. */
  validateAndSendToPrice(
    subscribe: boolean,
    channel: Channels,
    parameters: PriceParameters,
    type: PriceMessageTypes,
    kind?: CommonDataRequestKind,
    language = this.localizationService.activeLanguageCode,
  ): void {
    switch (channel) {
      case Channels.Price: {
        const data = this.generator.generateRequest(buildPriceRequest(type, { ...parameters, subscribe }));
        // Without a line nothing waits: the next login takes up every feed that is held then.
        this.dataService.sendToWs({ channel, data, mustNotWait: true });
        return;
      }
      case Channels.SearchServicesApi:
        void this.searchServices.request(type, parameters, language);
        return;
      default:
        this.referenceDataRequests.request(type, { ...parameters, kind }, language);
    }
  }

  /** The answer reaches the stores as well. Rejects when there is no good one. */
  sendToSearchServicesRestRequest(request: SearchServicesRequest, type: PriceMessageTypes): Promise<ParsedPriceAnswer> {
    return this.searchServices.send(request, type);
  }

  /** Marks the server's copy of the preferences; every other answer passes unchanged. */
  amendPriceResponses<Item extends { readonly data: ParsedPriceAnswer }>(item: Item): Item {
    return { ...item, data: markInitialPreferences(item.data) };
  }

  private takeFeeds(type: PriceMessageTypes, items: readonly string[]): void {
    this.feedStarts.next({ type, items: this.subscriptions.take(type, items) });
    this.sendFeeds(true, type, items);
  }

  private releaseFeeds(type: PriceMessageTypes, items: readonly string[]): void {
    const findAbandoned = this.subscriptions.release(type, items);
    const delayMs = releaseDelayMs(type);
    if (delayMs === 0) {
      this.sendFeeds(false, type, findAbandoned());
      return;
    }
    const timeout = setTimeout(() => {
      this._pendingTimeoutList.delete(timeout);
      this.sendFeeds(false, type, findAbandoned());
    }, delayMs);
    this._pendingTimeoutList.add(timeout);
  }

  private sendFeeds(subscribe: boolean, type: PriceMessageTypes, items: readonly string[]): void {
    for (const parameters of feedRequests(type, items)) {
      this.validateAndSendToPrice(subscribe, Channels.Price, parameters, type);
    }
  }

  /** The server forgets every subscription with the line. */
  private subscribeAgain(): void {
    for (const [type, items] of this.subscriptions.held()) {
      this.feedStarts.next({ type, items });
      this.sendFeeds(true, type, items);
    }
  }

  private dropPendingReleases(): void {
    for (const timeout of this._pendingTimeoutList) clearTimeout(timeout);
    this._pendingTimeoutList.clear();
  }
}

function isPriceChannel(channel: Channels): boolean {
  return channel === Channels.Price;
}

function releaseDelayMs(type: PriceMessageTypes): number {
  if (type === PriceMessageTypes.TimeAndSalesFullMarket) return 0;
  return type === PriceMessageTypes.TimeAndSalesSymbol ? TimeIntervals.TwoSeconds : TimeIntervals.FiveSeconds;
}
