/*
 * Decides what can be done with an order and carries out what was chosen. `menuOf` gathers the
 * rights and leaves the items to `orderMenu`; `run` takes the id of an item and leads to a ticket,
 * with a question or a refusal in between where the market or the order calls for it. `prepare`
 * belongs before `run`, because the question depends on the state of the market. The fields call
 * `inject`, so an instance has to be created in an injection context, whose end also ends its hold
 * on market data.
 */
import { DestroyRef, inject } from '@angular/core';
import { MarketStatus } from '@protocol/codes/market-data';
import { OrderCategory, OrderSides, TifTypes } from '@protocol/codes/orders';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { OrderAction, OrderMenuItem, orderMenu } from './order-menu';

/** A market in another state takes up amendments and cancellations when it opens; so may one whose state isn't known. */
const takingOrders: ReadonlySet<MarketStatus> = new Set([MarketStatus.Open, MarketStatus.PreOpen]);
/**
 * Orders that can wait for a later session. The type admits `null` and `undefined` so that an
 * order without this value can be looked up too; it isn't found and brings up no question.
 */
const goodTill: ReadonlySet<TifTypes | null | undefined> = new Set([
  TifTypes.GOOD_TILL_CANCEL,
  TifTypes.GOOD_TILL_DATE,
]);

/** What a screen offers for the orders that it shows: the items of their menus, and the way to the screens behind. */
export class OrderActions {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly notificationService = inject(NotificationService);
  private readonly orderSubmissions = inject(OrderSubmissions);
  private readonly orderTickets = inject(OrderTickets);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);
  private readonly markets = new PriceHold(inject(PriceService));

  constructor() {
    // Without this the hold on the exchanges would outlast the screen that created it.
    inject(DestroyRef).onDestroy(() => {
      this.markets.clear();
    });
  }

  /**
   * Rights and screens work differently: an item that the rights refuse is shown as disabled,
   * while one whose screen can't be opened is left out. Topping up depends on a holding that
   * already exists.
   */
  menuOf(order: ReportedOrderEntity): readonly OrderMenuItem[] {
    const rights = {
      canAmend: this.tradeHelperService.isAmendOrderEnable(order),
      canBracket: this.tradeHelperService.allowBracketOrdersFromOrder(order),
      canCancel: this.tradeHelperService.isCancelOrderEnable(order),
      canTopUp: !!this.holdingOf(order),
    };
    return orderMenu(order, rights, view => this.orderTickets.canOpen(view));
  }

  /** Has its market report whether it is open: the order may be changed next. */
  prepare({ exchangeCode }: ReportedOrderEntity): void {
    // Until the state has arrived, `isMeant` treats the market like a closed one and asks.
    this.markets.setExchanges(PriceMessageTypes.Exchange, [exchangeCode]);
  }

  /**
   * There is no default case, so an action without a case of its own would end silently. A new
   * `OrderAction` needs one here.
   */
  async run(action: OrderAction, order: ReportedOrderEntity): Promise<void> {
    switch (action) {
      case 'OrderDetaials':
        return this.orderTickets.openDetail(order);
      case 'AmendOrder':
        // The question comes first and `amend` checks the order afterwards, because the question
        // may have stood open for a while.
        if (await this.isMeant(order, this.texts.OFF_MARKET_AMEND)) await this.amend(order);
        return;
      case 'FixedIncomeAmend':
      case 'OptionOrderAmend':
        // Bonds and options skip the question about the market, but not the check of the order in
        // `amend`.
        return this.amend(order);
      case 'CancelOrder':
        if (await this.isMeant(order, this.texts.OFF_MARKET_CANCEL)) await this.orderTickets.openCancel(order);
        return;
      case 'FixedIncomeCancel':
      case 'FundOrderCancel':
      case 'OptionOrderCancel':
        return this.orderTickets.openCancel(order);
      case 'BracketOrder':
        return this.orderTickets.openBracketOrder(order);
      case 'FundOrderBuy':
      case 'StrategyBuy':
        // Funds and strategies share this way; `topUp` tells them apart by the category of the
        // order.
        return this.topUp(order);
    }
  }

  /** The order may have been filled since its menu was opened. */
  private amend(order: ReportedOrderEntity): Promise<void> | void {
    // A note means that the order can't be amended any more. It is shown in the snack bar and no
    // ticket opens; a filled order, for example, gives CANNOT_AMEND_ORDER.
    const data = this.orderSubmissions.fixedNote(order);
    if (!data) return this.orderTickets.openAmendment(order);
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-warning' });
  }

  /** Asks whoever would wait for his closed market. */
  private async isMeant({ exchangeCode, tifType }: ReportedOrderEntity, content: string): Promise<boolean> {
    // An exchange that nothing is known about yet is added here, so there is an entity to read
    // from in either case.
    const { marketStatus } = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    // Either reason is enough to go on without asking. In a closed market DAY_ORDER returns true
    // at once, while GOOD_TILL_CANCEL leads to the question.
    if (takingOrders.has(marketStatus) || !goodTill.has(tifType)) return true;
    const { WARNING: title, PROCEED: btnLabel1, KEEP_ORDER: btnLabel2 } = this.texts;
    // Only the first button, PROCEED, lets the action go on; a question left without an answer
    // keeps the order as it is.
    return this.dialogRenderService.ask({ title, content, btnLabel1, btnLabel2 });
  }

  private topUp(order: ReportedOrderEntity): Promise<void> | void {
    // Looked up again, as the holding may have gone since the menu was built. In that case nothing
    // opens.
    const holdingEntity = this.holdingOf(order);
    if (!holdingEntity) return;
    const { exchangeCode, symbolCode, securityAccountNumber, currency, orderCategory } = order;
    // The side is a purchase whatever the side of the given order was. The category sets the two
    // flags: a FUND_ORDER gives `isFundOrder` true and `isInvestmentStrategyOrder` false.
    return this.orderTickets.openFundTicket({
      exchangeCode,
      symbolCode,
      securityAccountNumber,
      currency,
      holdingEntity,
      side: OrderSides.Buy,
      investmentId: order.investmentId,
      isFundOrder: orderCategory === OrderCategory.FUND_ORDER,
      isInvestmentStrategyOrder: orderCategory === OrderCategory.INVESTMENT_STRATEGY,
      orderOperationModes: OrderTicketMode.invokeFromWealthOrderListOrderMode,
    });
  }

  /** A first purchase that is still on its way has none. */
  private holdingOf(order: ReportedOrderEntity): HoldingEntity | undefined {
    // The same symbol can be held in several accounts or investments, so all four values are
    // needed to find the holding that belongs to this order.
    const { securityAccountNumber, investmentId, exchangeCode, symbolCode } = order;
    return this.wealthPortfolioDataStore.getWealthPortfolioHoldingEntity(
      securityAccountNumber,
      investmentId,
      exchangeCode,
      symbolCode,
    );
  }
}
