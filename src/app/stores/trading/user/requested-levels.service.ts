import { Injectable, inject, signal } from '@angular/core';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TOTAL_VIEW, isTotalViewEnabledExg, totalViewEnabledExgList } from '@app/config/total-view';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';

/** The customer doesn't have the market at all. */
export const NO_LEVEL = -1;
export type FeedLevel = PriceSubscriptionLevels | typeof NO_LEVEL;

const { LevelTwo, Subscribe, Unsubscribe } = PriceSubscriptionLevels;

/**
 * The feed levels that the customer pays for. The price back end tells them at a login alone, so what the trade back end
 * has accepted since then counts here until the customer leaves.
 */
@Injectable({ providedIn: 'root' })
export class RequestedLevels {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly accepted = signal<ReadonlyMap<string, FeedLevel>>(new Map());

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.accepted.set(new Map());
    });
  }

  /** Who has the order books of one of its exchanges has TotalView; the others keep the levels that they have. */
  levelOf(exchange: string): FeedLevel {
    const accepted = this.accepted().get(exchange);
    if (exchange === TOTAL_VIEW) return accepted ?? (this.hasBooksOfTotalView() ? Subscribe : Unsubscribe);
    return accepted ?? this.receivedLevel(exchange);
  }

  accept(levels: Iterable<readonly [exchange: string, level: FeedLevel]>): void {
    this.accepted.update(accepted => new Map([...accepted, ...levels]));
  }

  /** What the customer has already is never lowered by these. */
  raise(levels: readonly (readonly [exchange: string, level: PriceSubscriptionLevels])[]): void {
    const higher = levels.filter(([exchange, level]) => this.levelOf(exchange) < level);
    const hasBooks = higher.some(([exchange, level]) => isTotalViewEnabledExg(exchange) && level === LevelTwo);
    this.accept(hasBooks ? [...higher, [TOTAL_VIEW, Subscribe]] : higher);
  }

  private hasBooksOfTotalView(): boolean {
    return totalViewEnabledExgList.some(exchange => this.receivedLevel(exchange) === LevelTwo);
  }

  private receivedLevel(exchange: string): FeedLevel {
    const isReceived = UserState.getInstance().exchangeList.includes(exchange);
    return isReceived ? this.exchangeDataStore.getOrAddExchange(exchange).priceSubscriptionLevel : NO_LEVEL;
  }
}
