/*
 * Holds price subscriptions for the rows shown and asks for reference data they lack. An effect
 * follows the `shown` signal: a full market is held as one exchange code, other lists symbol by
 * symbol. release() gives up both the holds and the open questions.
 */
import { Signal, computed, effect, inject, untracked } from '@angular/core';
import { Subscription } from 'rxjs';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WatchlistKind } from '@app/constants/watchlists';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { MarketLook, OfferedList } from '../lists/offered-list';

export interface Shown {
  readonly list: OfferedList;
  readonly rows: readonly StockEntity[];
  readonly look: MarketLook;
}

const pairOf = ({ exchangeCode, symbolCode }: StockEntity): SymbolPair => [exchangeCode, symbolCode];

/** Keeps the rows of a list live as long as they are shown. To be made where injection is possible. */
export class WatchlistFeed {
  private readonly hold = new PriceHold(inject(PriceService));
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly referenceDataService = inject(ReferenceDataService);
  private questions = new Subscription();
  private readonly asked = new Set<StockEntity>();

  /** One feed brings a whole market, unless the push server sends symbol by symbol. */
  private readonly market = computed(() => {
    const { list, look } = this.shown() ?? {};
    if (list?.type !== WatchlistKind.FullMarket || this.priceHelperService.isLightStreamerFeedEnabled()) return '';
    return look?.selectedSubMarket ? `${list.id}\`${look.selectedSubMarket}` : list.id;
  });
  /**
   * Split off from `shown`, so that a new object with the same array of rows doesn't run the
   * effect again.
   */
  private readonly rows = computed(() => this.shown()?.rows);

  constructor(private readonly shown: Signal<Shown | undefined>) {
    effect(() => {
      const [market, rows = []] = [this.market(), this.rows()];
      untracked(() => {
        // Both holds are set at each run, one of them to nothing. Otherwise a change from a market
        // to a custom list would leave the feed of the market held.
        this.hold.set(PriceMessageTypes.SnapshotSymbol, market ? [] : rows.map(pairOf));
        this.hold.setExchanges(PriceMessageTypes.SnapshotSymbol, market ? [market] : []);
        for (const row of rows) this.askFor(row);
      });
    });
  }

  release(): void {
    this.hold.clear();
    this.questions.unsubscribe();
    // An unsubscribed Subscription stays closed and ends at once whatever is added to it, so later
    // questions need a new one. Forgetting the rows asked for lets those still without data be
    // asked about again.
    this.questions = new Subscription();
    this.asked.clear();
  }

  /** Names and decimals come with the reference data, which redraws the row by itself. */
  private askFor(row: StockEntity): void {
    // The effect passes all rows at each run; this keeps a row from being asked about twice while
    // its answer is pending.
    if (row.isMetaLoaded || this.asked.has(row)) return;
    this.asked.add(row);
    this.questions.add(this.referenceDataService.whenLoaded(pairOf(row), () => undefined));
  }
}
