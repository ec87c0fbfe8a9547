import { Injectable } from '@angular/core';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { SymbolReference } from '@app/core/events/notification-payloads';

type ShownPair = () => SymbolPair | undefined;

/** The symbols that widgets show at this moment; `followSymbol()` keeps it. */
@Injectable({ providedIn: 'root' })
export class SymbolsInView {
  private readonly shown = new Set<ShownPair>();

  add(pair: ShownPair): () => void {
    this.shown.add(pair);
    return () => {
      this.shown.delete(pair);
    };
  }

  has({ exchangeCode, symbolCode }: SymbolReference): boolean {
    return [...this.shown].some(pair => isSameSymbol(pair(), [exchangeCode, symbolCode]));
  }
}
