import { Signal, computed, inject } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { BondProfileEntity } from '@app/stores/market-data/profiles/bond-profile-entity';
import { StoreFixedIncomeProfileDataStore } from '@app/stores/market-data/profiles/store-fixed-income-profile-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';

export interface FollowedBond {
  /** Its live prices. */
  readonly stock: Signal<StockEntity | undefined>;
  /** Undefined until its profile has arrived; templates and computed values read it anew after each change. */
  profile(): BondProfileEntity | undefined;
  state(): DataState;
  /** Its yield and what else hangs on the price grow old: whoever asks a minute later gets new ones. */
  ask(): void;
  /** The price has moved, and with it the yield. */
  renew(): void;
}

/** The bond of a widget, or another one: its profile beside its live prices. To be called in a field initialiser. */
export function followBond(symbol?: () => SymbolPair | undefined): FollowedBond {
  const { bonds } = inject(StoreFixedIncomeProfileDataStore);
  const stock = followSymbol(symbol && { symbol });
  const pair = computed((): SymbolPair | undefined => {
    const { exchangeCode, symbolCode } = stock() ?? {};
    return exchangeCode && symbolCode ? [exchangeCode, symbolCode] : undefined;
  });
  const find = () => {
    stock()?.live(); // with each new price
    const bond = pair();
    return bond && bonds.get(bond);
  };
  return {
    stock,
    profile: () => {
      const profile = find()?.live();
      return profile?.tcl1 ? profile : undefined;
    },
    state: () => {
      const bond = pair();
      return bond ? bonds.stateOf(bond) : 'none';
    },
    ask: find,
    renew: () => {
      const bond = pair();
      if (bond) bonds.renew(bond, 0);
    },
  };
}
