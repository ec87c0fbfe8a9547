import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, isRealSymbol, symbolKey } from '@protocol/price/symbol-key';
import { PriceService } from './price.service';

/**
 * All feeds that one widget shows. The widget says what it shows now; what is new is taken, what is gone is let go,
 * and the last of them ends with `clear()`.
 */
export class PriceHold {
  private readonly held = new Map<PriceMessageTypes, ReadonlyMap<string, SymbolPair>>();

  constructor(private readonly priceService: PriceService) {}

  /** The symbols shown from now on; those of exchange "" or of no chosen symbol are passed over. */
  set(type: PriceMessageTypes, pairs: readonly SymbolPair[]): void {
    const before = this.held.get(type) ?? new Map<string, SymbolPair>();
    const after = new Map(pairs.filter(isRealSymbol).map(pair => [symbolKey(...pair), pair]));
    this.held.set(type, after);
    this.send(true, type, missingIn(before, after));
    this.send(false, type, missingIn(after, before));
  }

  clear(): void {
    for (const type of this.held.keys()) this.set(type, []);
  }

  private send(subscribe: boolean, type: PriceMessageTypes, exgSyms: readonly SymbolPair[]): void {
    if (exgSyms.length) this.priceService.sendToPrice(subscribe, Channels.Price, { exgSyms }, type);
  }
}

function missingIn(known: ReadonlyMap<string, unknown>, pairs: ReadonlyMap<string, SymbolPair>): SymbolPair[] {
  return [...pairs].filter(([key]) => !known.has(key)).map(([, pair]) => pair);
}
