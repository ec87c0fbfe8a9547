import { Component, DestroyRef, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, readSymbolKey } from '@protocol/price/symbol-key';
import { ConnectionStatusMonitorService } from '@app/core/connections/connection-status-monitor.service';
import { formatNumber } from '@app/core/formatting/number-text';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PriceService } from '@app/core/price/price.service';
import { AuthService } from '@app/core/session/auth.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { UserState } from '@auth/user-state';

/** The session at a glance: who is logged in, whether the lines are up, and the institution's first symbols. */
@Component({
  selector: 'app-session-page',
  imports: [IconComponent],
  templateUrl: './session-page.component.html',
  styleUrl: './session-page.component.scss',
})
export class SessionPageComponent {
  private readonly authService = inject(AuthService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly localizationService = inject(LocalizationService);
  private readonly priceService = inject(PriceService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();

  private readonly initialization = toSignal(this.userState.getAppInitializeStatus(), { requireSync: true });

  protected readonly connection = toSignal(inject(ConnectionStatusMonitorService).status());
  protected readonly isReady = computed(() => this.initialization().appInitCompleted);
  protected readonly symbols = this.userState.preDefinedWatchListSymbols
    .split(',')
    .map(readSymbolKey)
    .filter(pair => pair !== undefined);
  protected readonly stocks = this.symbols.map(pair => this.exchangeDataStore.getOrAddStock(pair));
  protected readonly formatNumber = formatNumber;

  constructor() {
    this.follow(true, this.symbols);
    inject(DestroyRef).onDestroy(() => {
      this.follow(false, this.symbols);
    });
  }

  protected get texts() {
    return this.localizationService.language;
  }

  protected get userName(): string {
    const { firstName, lastName } = this.tradeUserDataStore.userEntity;
    return [firstName, lastName].filter(name => name).join(' ');
  }

  protected logOut(): void {
    void this.authService.logOut();
  }

  private follow(isShown: boolean, exgSyms: readonly SymbolPair[]): void {
    this.priceService.sendToPrice(isShown, Channels.Price, { exgSyms }, PriceMessageTypes.SnapshotSymbol);
  }
}
