import { Injectable, inject } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { OrderSides } from '@protocol/codes/orders';
import { SignalsRecord } from '@protocol/services/signals';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { generateKey } from '@app/core/formatting/keys';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { freeQuantity } from '@app/stores/trading/tickets/order-draft';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { atLastPrice, isOpen } from './signal-row';

const TICKETS = [WidgetTypes.AdvOrderTicket, WidgetTypes.OrderTicket, WidgetTypes.LiteOrderTicket] as const;

/** The order that a signal suggests: a purchase with its target and stop loss, or a sale of what is held. */
@Injectable({ providedIn: 'root' })
export class SignalOrders {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly orderTickets = inject(OrderTickets);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);

  /** Templates may call it: it follows price and holdings. */
  canOrder(signal: SignalsRecord): boolean {
    const stock = this.exchangeDataStore.getOrAddStock([signal.exchange, signal.symbol]);
    const hasTicket = TICKETS.some(ticket => this.orderTickets.canOpen(ticket));
    const isTraded = hasTicket && this.tradeHelperService.isTradeEnabledStock(stock.live());
    return isTraded && isOpen(atLastPrice(signal, stock)) && (signal.direction > 0 || this.isHeld(signal));
  }

  /** The brokerage takes brackets on purchases only. */
  async openOrderTicket(signal: SignalsRecord): Promise<void> {
    const { exchange: exchangeCode, symbol: symbolCode, target: takeProfitVal, stoploss: stopLossVal } = signal;
    if (!this.canOrder(signal)) return;
    if (signal.direction > 0) {
      const bracket = { takeProfitVal, stopLossVal, orderOperationModes: OrderTicketMode.invokeFromSignals };
      await this.orderTickets.openOrder({ exchangeCode, symbolCode, side: OrderSides.Buy, ...bracket });
    } else await this.orderTickets.openOrderTicket({ exchangeCode, symbolCode, orderSide: OrderSides.Sell });
  }

  private isHeld({ exchange, symbol }: SignalsRecord): boolean {
    const holdings = this.portfolioDataStore.getHoldingListWithSymbolKey(
      generateKey(exchange, symbol, HoldingType.Long),
    );
    return holdings.some(holding => freeQuantity(holding) > 0);
  }
}
