import { Signal, computed, inject, untracked } from '@angular/core';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { readSymbolKeys, symbolKey } from '@protocol/price/symbol-key';
import { ALL_BONDS, WatchlistKind } from '@app/constants/watchlists';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { BondTopic, WatchedBonds } from '@app/stores/store-lists/watched-bonds';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { MarketLook, OfferedList } from '../lists/offered-list';
import { listedPairs } from './strategy-rows';

interface FollowedList {
  readonly list: Signal<OfferedList | undefined>;
  readonly rows: Signal<readonly StockEntity[]>;
  readonly look: Signal<MarketLook>;
}

/** Keeps the rows of a list live while its widget is in view. To be called in an injection context. */
export function followList({ list, rows, look }: FollowedList): void {
  const hold = new PriceHold(inject(PriceService));
  const priceHelperService = inject(PriceHelperService);
  const watchedBonds = inject(WatchedBonds);

  /** One feed brings a whole market, unless the push server sends symbol by symbol. */
  const market = computed(() => {
    const { type, id = '' } = list() ?? {};
    if (type !== WatchlistKind.FullMarket || priceHelperService.isLightStreamerFeedEnabled()) return '';
    const { selectedSubMarket } = look();
    return selectedSubMarket ? `${id}\`${selectedSubMarket}` : id;
  });

  followSymbols(() => (market() ? [] : rows().flatMap(listedPairs)));
  whileInView(() => {
    const code = market();
    untracked(() => {
      hold.setExchanges(PriceMessageTypes.SnapshotSymbol, code ? [code] : []);
    });
  });
  whileInView(release => {
    release(() => {
      hold.clear();
    });
  });
  // The list of all bonds is another object after each answer: a refusal must not set off the next question.
  const bonds = computed(() => bondsOf(list()), { equal: (one, other) => String(one) === String(other) });
  whileInView(() => {
    const topic = bonds();
    if (topic) watchedBonds.lists.get(topic);
  });
}

/** Whose terms a list shows beside the prices. */
function bondsOf(list: OfferedList | undefined): BondTopic | undefined {
  if (list?.id === ALL_BONDS) return 'all';
  if (!list?.isForBonds || list.type !== WatchlistKind.Custom) return undefined;
  return readSymbolKeys(list.symbols).map(pair => symbolKey(...pair));
}
