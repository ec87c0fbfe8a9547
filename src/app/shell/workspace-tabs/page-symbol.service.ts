import { Injectable, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolKey, readSymbolKey } from '@protocol/price/symbol-key';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';

const { Equity, Options, Warrent, ETF, MutualFund, Crypto, FixedIncome, Index, Commodity, Forex } = AssetClassTypes;
/** They have profiles of their own wherever they are listed. */
const PROFILED: readonly number[] = [Equity, Options, Warrent, ETF, MutualFund, Crypto, FixedIncome];
const WITHOUT_PROFILE: readonly number[] = [Index, Commodity, Forex];

/** Chooses the symbol with which a page opens that has nothing to say about some kinds of symbols. */
@Injectable({ providedIn: 'root' })
export class PageSymbol {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly notificationService = inject(NotificationService);
  private readonly sharedWatchlists = inject(SharedWatchlists);
  private readonly userState = UserState.getInstance();

  /** A customer who has not chosen a symbol yet begins with the first one of his watchlists. */
  takeFirstSymbol(): void {
    const keys = this.sharedWatchlists.getGeneralLists().flatMap(({ symbols = [] }) => symbols);
    const [exchangeCode, symbolCode] = readSymbolKey(keys[0] ?? '') ?? [];
    if (exchangeCode && symbolCode) this.userState.defaultSymbol ??= { exchangeCode, symbolCode };
  }

  /** A view with one page for all symbols shows that of the workstation. If it is open already, it has to be told. */
  lead(key: SymbolKey, isOpen: boolean): void {
    const [exchangeCode, symbolCode] = readSymbolKey(key) ?? [];
    if (!exchangeCode || !symbolCode) return;
    this.userState.defaultSymbol = { exchangeCode, symbolCode };
    if (isOpen) this.notificationService.notify(NotificationTypes.SymbolChange, { exchangeCode, symbolCode });
  }

  setDefaultSymbolForFdTabView(): void {
    const { defaultSymbol, preferredSymbol, fixedIncomeExchangeList } = this.userState;
    if (!defaultSymbol) return;
    const stock = this.exchangeDataStore.getOrAddStock([defaultSymbol.exchangeCode, defaultSymbol.symbolCode]);
    const { assetClass, exchangeCode, underlyingExchange, underlingStock } = stock;
    const isUnknownBond = !PROFILED.includes(assetClass) && fixedIncomeExchangeList.includes(exchangeCode);
    if (assetClass === Number(Options)) {
      this.userState.defaultSymbol = { exchangeCode: underlyingExchange, symbolCode: underlingStock };
    } else if (preferredSymbol && (isUnknownBond || [...WITHOUT_PROFILE, Crypto].includes(assetClass))) {
      this.userState.defaultSymbol = preferredSymbol;
    }
  }
}
