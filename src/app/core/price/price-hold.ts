import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolKey, SymbolPair, isRealSymbol, symbolKey } from '@protocol/price/symbol-key';
import { PriceRequestParameters } from '@protocol/price/request';
import { PriceService } from './price.service';

type Feeds = ReadonlyMap<SymbolKey, SymbolPair>;

/**
 * All feeds of a list of symbols. The widget says what it shows now; what is new is taken, what is gone is let go, and
 * the last of them ends with `clear()`. For a single symbol `followSymbol()` does it all.
 */
export class PriceHold {
  private readonly symbols = new Map<PriceMessageTypes, Feeds>();
  private readonly exchanges = new Map<PriceMessageTypes, readonly string[]>();

  constructor(private readonly priceService: PriceService) {}

  /** The symbols shown from now on; those of exchange "" or of no chosen symbol are passed over. */
  set(type: PriceMessageTypes, pairs: readonly SymbolPair[]): void {
    const before: Feeds = this.symbols.get(type) ?? new Map<SymbolKey, SymbolPair>();
    const after: Feeds = new Map(pairs.filter(isRealSymbol).map(pair => [symbolKey(...pair), pair]));
    this.symbols.set(type, after);
    this.send(type, missingIn(before, after), missingIn(after, before), exgSyms => ({ exgSyms }));
  }

  /** The same for everything that is shown of the symbols: feeds of other types end. */
  setAll(types: readonly PriceMessageTypes[], pairs: readonly SymbolPair[]): void {
    for (const type of new Set([...types, ...this.symbols.keys()])) this.set(type, types.includes(type) ? pairs : []);
  }

  /** The whole exchanges shown from now on, by their codes; one of their sub-markets is "code`market". */
  setExchanges(type: PriceMessageTypes, after: readonly string[]): void {
    const before = this.exchanges.get(type) ?? [];
    this.exchanges.set(type, after);
    const [taken, released] = [
      after.filter(code => !before.includes(code)),
      before.filter(code => !after.includes(code)),
    ];
    this.send(type, taken, released, exgs => ({ exgs }));
  }

  clear(): void {
    for (const type of this.symbols.keys()) this.set(type, []);
    for (const type of this.exchanges.keys()) this.setExchanges(type, []);
  }

  private send<Item>(
    type: PriceMessageTypes,
    taken: readonly Item[],
    released: readonly Item[],
    name: (items: readonly Item[]) => PriceRequestParameters,
  ): void {
    if (taken.length) this.priceService.sendToPrice(true, Channels.Price, name(taken), type);
    if (released.length) this.priceService.sendToPrice(false, Channels.Price, name(released), type);
  }
}

function missingIn(known: Feeds, pairs: Feeds): SymbolPair[] {
  return [...pairs].filter(([key]) => !known.has(key)).map(([, pair]) => pair);
}
