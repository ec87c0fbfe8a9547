/*
 * Stands in for a ticket and picks one of three states from the symbol it is given. The symbol is
 * turned into a stock entry, and two computed checks on it decide what the template shows: a
 * button to invest, a button to another ticket, or a plain message. The template asks the
 * investing check first, so a stock that passes both gets the investing button. Both buttons run
 * the same method, which hands the symbol on as a purchase.
 */
import { Component, computed, inject, input } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { SymbolPair } from '@protocol/price/symbol-key';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { BondAccounts } from '@app/stores/trading/rules/bond-accounts.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { onceDrawn } from '@app/widget-framework/data-state/once-drawn';

/** In place of a ticket that can't take the symbol. Where another one does, it leads there. */
@Component({
  selector: 'app-no-ticket',
  imports: [NoDataAvailableComponent],
  template: `
    @if (canInvest()) {
      <div class="state">
        <p class="state__text">{{ texts.FUND_ORDERED_BY_AMOUNT }}</p>
        <button type="button" class="btn btn--primary" (click)="openTicket()">{{ texts.INVEST }}</button>
      </div>
    } @else if (hasOwnTicket()) {
      <div class="state">
        <p class="state__text">{{ texts.ORDERED_IN_FULL_TICKET }}</p>
        <button type="button" class="btn btn--primary" (click)="openTicket()">{{ texts.ORDER_TICKET }}</button>
      </div>
    } @else if (symbol() || isDrawn()) {
      <app-no-data-available [message]="symbol() ? texts.NOT_TRADABLE_STOCK : texts.TICKET_WITHOUT_SYMBOL" />
    }
  `,
  styles: ':host { display: block; height: 100%; }',
})
export class NoTicketComponent {
  readonly symbol = input<SymbolPair>();

  private readonly bondAccounts = inject(BondAccounts);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly orderTickets = inject(OrderTickets);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly tradeHelperService = inject(TradeHelperService);
  protected readonly texts = injectTexts();
  /**
   * Holds back only the message for a missing symbol; with a symbol set, the template doesn't wait
   * for it.
   */
  protected readonly isDrawn = onceDrawn();
  /**
   * Undefined without a symbol, which makes both checks below false and leaves the template with
   * its message.
   */
  private readonly stock = computed(() => {
    const symbol = this.symbol();
    return symbol && this.exchangeDataStore.getOrAddStock(symbol);
  });
  protected readonly canInvest = computed(() => {
    const stock = this.stock()?.live();
    return !!stock && this.tradeHelperService.canInvestIn(stock);
  });
  /**
   * One match is enough: a need for the full ticket, an option that the tickets take, or a bond
   * that the accounts can trade.
   */
  protected readonly hasOwnTicket = computed(() => {
    const stock = this.stock()?.live();
    if (!stock) return false;
    const { orderTickets: tickets } = this;
    return tickets.needsFullTicket(stock) || tickets.takesOption(stock) || this.bondAccounts.canTradeBond(stock);
  });

  protected openTicket(): void {
    // The pair holds the exchange first, then the symbol. Without a pair both parts are undefined,
    // and the next line ends the call.
    const [exchangeCode, symbolCode] = this.symbol() ?? [];
    if (!exchangeCode || !symbolCode) return;
    void this.productPurchases.trade({ exchangeCode, symbolCode, orderSide: OrderSides.Buy });
  }
}
