import { Injectable, inject } from '@angular/core';
import { Subscription } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { PriceService } from '@app/core/price/price.service';

const noSymbol: SymbolPair = ['', ''];

/** Keeps the prices of the session's symbol coming while a route is active. Routes provide one of their own. */
@Injectable()
export class SymbolSnapshotResolver {
  private readonly notificationService = inject(NotificationService);
  private readonly priceService = inject(PriceService);
  private readonly userState = UserState.getInstance();
  private listening = Subscription.EMPTY;
  private symbol = noSymbol;

  /** Has nothing to wait for, so that navigation goes on at once. */
  resolve(): void {
    this.listening.unsubscribe();
    this.listening = this.notificationService.listen(NotificationTypes.SymbolChange, () => {
      this.followDefaultSymbol();
    });
  }

  canDeactivate(): boolean {
    this.listening.unsubscribe();
    this.subscribe(false);
    this.symbol = noSymbol;
    return true;
  }

  private followDefaultSymbol(): void {
    const { exchangeCode, symbolCode } = this.userState.defaultSymbol ?? { exchangeCode: '', symbolCode: '' };
    const [exchange, symbol] = this.symbol;
    if (exchangeCode === exchange && symbolCode === symbol) return;
    if (exchange && symbol) this.subscribe(false);
    this.symbol = [exchangeCode, symbolCode];
    this.subscribe(true);
  }

  private subscribe(isWanted: boolean): void {
    const parameters = { exgSyms: [this.symbol] };
    this.priceService.sendToPrice(isWanted, Channels.Price, parameters, PriceMessageTypes.SnapshotSymbol);
  }
}
