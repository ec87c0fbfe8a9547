import { Signal, computed, inject, untracked } from '@angular/core';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, isRealSymbol, isSameSymbol } from '@protocol/price/symbol-key';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { HostWidgetDirective } from './host-widget.directive';
import { SymbolsInView } from './symbols-in-view.service';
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
 * the widget is in view. To be called in a field initialiser. Lists have `followSymbols()`.
 */
export function followSymbol({ symbol, feeds = () => QUOTE }: FollowOptions = {}): FollowedSymbol {
  const host = inject(HostWidgetDirective, { optional: true });
  const exchangeDataStore = inject(ExchangeDataStore);
  const chosen = computed(symbol ?? (() => host?.widget?.exgStock), { equal: isSameSymbol });
  const stock = computed(() => {
    const pair = chosen();
    return pair && exchangeDataStore.getOrAddStock(pair);
  });
  const isKnown = computed(() => !!stock()?.live().isMetaLoaded);

  const symbolsInView = inject(SymbolsInView);
  whileInView(release => {
    release(symbolsInView.add(chosen));
  });
  const pairs = () => [chosen()].filter(pair => pair !== undefined);

  holdFeeds(pairs, feeds);
  awaitReferenceData(pairs);
  return Object.assign(stock, { isKnown });
}

/**
 * Keeps a list of symbols live while the widget is in view: their quotes, unless it says otherwise, and the reference
 * data that bring names and decimals. To be called in a field initialiser or in the constructor.
 */
export function followSymbols(
  symbols: () => readonly SymbolPair[],
  { feeds = () => QUOTE }: Pick<FollowOptions, 'feeds'> = {},
): void {
  holdFeeds(symbols, feeds);
  awaitReferenceData(symbols);
}

/** A feed that goes on with other feeds beside it, or after them, is not taken anew. */
function holdFeeds(symbols: () => readonly SymbolPair[], feeds: () => readonly PriceMessageTypes[]): void {
  const hold = new PriceHold(inject(PriceService));
  const release = () => {
    hold.clear();
  };
  whileInView(() => {
    const [pairs, types] = [symbols(), feeds()];
    untracked(() => {
      hold.setAll(types, pairs);
    });
  });
  whileInView(onLeave => {
    onLeave(release);
  });
}

function awaitReferenceData(symbols: () => readonly SymbolPair[]): void {
  const referenceDataService = inject(ReferenceDataService);
  whileInView(release => {
    const pairs = symbols().filter(isRealSymbol);
    const waiting = untracked(() => pairs.map(pair => referenceDataService.whenLoaded(pair, () => undefined)));
    release(() => {
      for (const question of waiting) question.unsubscribe();
    });
  });
}
