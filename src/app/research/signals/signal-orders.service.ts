/*
 * Decides whether a signal can be followed by an order and opens the fitting ticket. `canOrder`
 * joins the checks on tickets, trading, price and holdings, and `openOrderTicket` runs it again
 * before it acts.
 */
import { Injectable, inject } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { SignalsRecord } from '@protocol/services/signals';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { atLastPrice, isOpen } from './signal-row';

/**
 * One that can be opened is enough, so the order of the entries does not matter to `canOrder`.
 */
const TICKETS = [WidgetTypes.AdvOrderTicket, WidgetTypes.OrderTicket, WidgetTypes.LiteOrderTicket] as const;

/** The order that a signal suggests: a purchase with its target and stop loss, or a sale of what is held. */
@Injectable({ providedIn: 'root' })
export class SignalOrders {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly orderTickets = inject(OrderTickets);
  private readonly tradeHelperService = inject(TradeHelperService);

  /** Templates may call it: it follows price and holdings. */
  canOrder(signal: SignalsRecord): boolean {
    const stock = this.exchangeDataStore.getOrAddStock([signal.exchange, signal.symbol]);
    const hasTicket = TICKETS.some(ticket => this.orderTickets.canOpen(ticket));
    const isTraded = hasTicket && this.tradeHelperService.isTradeEnabledStock(stock.live());
    // The price of the moment decides, or the signal's own price as long as there is none. For a
    // purchase with target 110 and stop loss 95, a price of 100 is open, while 111 gives (110 -
    // 111) * 1 = -1 and is not. Only a sale also asks for holdings.
    return (
      isTraded &&
      isOpen(atLastPrice(signal, stock)) &&
      (signal.direction > 0 || this.orderTickets.canSell({ exchangeCode: signal.exchange, symbolCode: signal.symbol }))
    );
  }

  /** The brokerage takes brackets on purchases only. */
  async openOrderTicket(signal: SignalsRecord): Promise<void> {
    const { exchange: exchangeCode, symbol: symbolCode, target: takeProfitVal, stoploss: stopLossVal } = signal;
    // Price or holdings may have changed since the button was drawn, so a late click does nothing.
    if (!this.canOrder(signal)) return;
    if (signal.direction > 0) {
      const bracket = { takeProfitVal, stopLossVal, orderOperationModes: OrderTicketMode.invokeFromSignals };
      await this.orderTickets.openOrder({ exchangeCode, symbolCode, side: OrderSides.Buy, ...bracket });
    } else await this.orderTickets.openOrderTicket({ exchangeCode, symbolCode, orderSide: OrderSides.Sell });
  }
}
