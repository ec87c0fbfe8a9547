import { Injectable } from '@angular/core';
import { OptionStrategyType } from '@protocol/codes/options';
import { SymbolKey, SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { resetWithUserOrLanguage } from '@app/stores/market-data/content-reset';
import type { ChosenOption } from './chosen-option';

export interface LeftChain {
  readonly expiry?: string | undefined;
  /** Not every screen has a choice of it. */
  readonly strategy?: OptionStrategyType;
  /** In the ticket beside it. */
  readonly option?: ChosenOption | undefined;
}

/**
 * How the customer has left each chain: another tab takes its place, on phones a contract or its ticket. The rows of two days
 * look alike, so the way back must lead to the same ones.
 */
@Injectable({ providedIn: 'root' })
export class LeftChains {
  private readonly chains = new Map<SymbolKey, LeftChain>();

  constructor() {
    resetWithUserOrLanguage(() => {
      this.chains.clear();
    });
  }

  leave(underlying: SymbolPair, chain: LeftChain): void {
    this.chains.set(symbolKey(...underlying), { ...this.find(underlying), ...chain });
  }

  find(underlying: SymbolPair | undefined): LeftChain | undefined {
    return underlying && this.chains.get(symbolKey(...underlying));
  }
}
