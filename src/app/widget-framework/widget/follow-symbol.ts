import { Signal, computed, inject, untracked } from '@angular/core';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, isRealSymbol, isSameSymbol } from '@protocol/price/symbol-key';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { HostWidgetDirective } from './host-widget.directive';
import { whileInView } from './while-in-view';

export interface FollowOptions {
  /** The symbol, where it is another one than that of the widget. */
  readonly symbol?: () => SymbolPair | undefined;
  /** What the widget shows of it: the quote, unless it says otherwise. */
  readonly feeds?: () => readonly PriceMessageTypes[];
}

/** The entity of the symbol; templates read it through `live()`. */
export interface FollowedSymbol extends Signal<StockEntity | undefined> {
  /** Its reference data are there: what kind of symbol it is, its names and its decimals. */
  readonly isKnown: Signal<boolean>;
}

const QUOTE: readonly PriceMessageTypes[] = [PriceMessageTypes.SnapshotSymbol];

/**
 * Follows one symbol for a widget, or for a part of one: asks for its reference data, and holds its feeds as long as
 * the widget is in view. To be called in a field initialiser. Lists of symbols have `PriceHold`.
 */
export function followSymbol({ symbol, feeds = () => QUOTE }: FollowOptions = {}): FollowedSymbol {
  const host = inject(HostWidgetDirective, { optional: true });
  const exchangeDataStore = inject(ExchangeDataStore);
  const referenceDataService = inject(ReferenceDataService);
  const chosen = computed(symbol ?? (() => host?.widget?.exgStock), { equal: isSameSymbol });
  const stock = computed(() => {
    const pair = chosen();
    return pair && exchangeDataStore.getOrAddStock(pair);
  });
  const isKnown = computed(() => !!stock()?.live().isMetaLoaded);

  holdFeeds(chosen, feeds);
  whileInView(release => {
    const pair = chosen();
    if (!pair || !isRealSymbol(pair)) return;
    const waiting = untracked(() => referenceDataService.whenLoaded(pair, () => undefined));
    release(() => {
      waiting.unsubscribe();
    });
  });
  return Object.assign(stock, { isKnown });
}

/** A feed that goes on with other feeds beside it, or after them, is not taken anew. */
function holdFeeds(symbol: () => SymbolPair | undefined, feeds: () => readonly PriceMessageTypes[]): void {
  const hold = new PriceHold(inject(PriceService));
  const release = () => {
    hold.clear();
  };
  whileInView(() => {
    const [pair, types] = [symbol(), feeds()];
    untracked(() => {
      hold.setAll(types, pair ? [pair] : []);
    });
  });
  whileInView(onLeave => {
    onLeave(release);
  });
}
