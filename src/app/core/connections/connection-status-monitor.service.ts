/*
 * Combines three signals into one indicator: the browser has a network, the heartbeat gets
 * answers, and the data service's lines are complete. One of them being false is enough to show
 * the user as offline. The heartbeat runs only when the options ask for it and writes its result
 * into a signal that the others are combined with.
 */
import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Observable, defer, repeat, retry, tap } from 'rxjs';
import { injectTexts } from '../localization/inject-texts';
import { FETCH } from '../platform/browser';
import { BrowserNetwork } from './browser-network';
import { ConnectionServiceOptionsToken } from './connection-service-options';
import { DataService } from './data.service';

export interface ConnectionIndicator {
  /** Style classes of the icon. */
  readonly class: string;
  readonly statusText: string;
}

/** Tells the user whether what he sees is live. */
@Injectable({ providedIn: 'root' })
export class ConnectionStatusMonitorService {
  private readonly dataService = inject(DataService);
  private readonly fetch = inject(FETCH);
  private readonly texts = injectTexts();
  private readonly network = inject(BrowserNetwork);
  private readonly options = inject(ConnectionServiceOptionsToken);

  /**
   * Starts as true and stays so without a heartbeat, so that the other two signals decide alone.
   */
  private readonly hasInternetAccess = signal(true);
  /**
   * Passes on only a change of the result: a second reason to be offline creates no new indicator.
   */
  private readonly isOnline = computed(
    () => this.network.isOnline() && this.hasInternetAccess() && this.dataService.isComplete(),
  );
  /**
   * Later subscribers get the latest indicator at once, since toObservable replays it.
   */
  private readonly indicator = toObservable(
    computed<ConnectionIndicator>(() => {
      return this.isOnline()
        ? { class: 'uni-wifi green-text', statusText: this.texts.ONLINE ?? '' }
        : { class: 'uni-wifi-off red-text', statusText: this.texts.OFFLINE ?? '' };
    }),
  );

  constructor() {
    if (this.options.enableHeartbeat) this.heartbeat().pipe(takeUntilDestroyed()).subscribe();
  }

  status(): Observable<ConnectionIndicator> {
    return this.indicator;
  }

  private heartbeat(): Observable<Response> {
    const { heartbeatUrl, heartbeatInterval, heartbeatRetryInterval, requestMethod } = this.options;
    // The request is wrapped in defer so that each retry and repeat sends a new one; a single
    // promise would give its first result again.
    return defer(() => this.fetch(heartbeatUrl, { method: requestMethod.toUpperCase() })).pipe(
      tap({
        // An HTTP error status counts as access too, because fetch rejects only when no answer
        // comes.
        next: () => {
          this.hasInternetAccess.set(true);
        },
        // Has to stand before retry, which swallows the error and would leave nothing to note
        // here.
        error: () => {
          this.hasInternetAccess.set(false);
        },
      }),
      retry({ delay: heartbeatRetryInterval }),
      repeat({ delay: heartbeatInterval }),
    );
  }
}
