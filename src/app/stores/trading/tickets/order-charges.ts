import { computed, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Subject, debounceTime, filter, skip } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { MarginInstrumentKind, TradingSession } from '@protocol/codes/orders';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { DataService } from '@app/core/connections/data.service';
import { setFields } from '@app/core/live/set-fields';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { percentageOf, tidyAmount, toNumber } from '../money/amounts';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { OrderDraft } from './order-draft';
import { injectFeesQuestion } from './order-fees';
import { OrderQuestion } from './order-question';

/** What an order costs or blocks. It is asked for anew after each change, once the customer pauses. */
export class OrderCharges {
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);

  private readonly fees = injectFeesQuestion(() => this.draft.order);
  private readonly margin = new OrderQuestion(TradeRequests.InitialMargin, data => {
    this.takeMargin(toNumber(data['initalMarginBefore']), toNumber(data['initalMarginAfter']));
  });
  private readonly buyingPower = new OrderQuestion(TradeRequests.MarginableBuyingPower, data => {
    this.draft.order.marginableBuyingPower = data;
  });
  private readonly changes = new Subject<void>();

  constructor(private readonly draft: OrderDraft) {
    this.changes.pipe(debounceTime(TimeIntervals.FiveHundredMSeconds), takeUntilDestroyed()).subscribe(() => {
      if (draft.order.step === 'form') this.calculateCommission();
    });
    // Questions don't wait for a line, so they are asked anew when it is back.
    const isTrade = (channel: Channels) => channel === Channels.Trade;
    inject(DataService)
      .loggedIn$.pipe(filter(isTrade), takeUntilDestroyed())
      .subscribe(() => {
        const { step, commission, initialMargin } = draft.order;
        if (step === 'form') {
          this.renew();
          return;
        }
        if (commission === undefined) this.calculateCommission();
        if (initialMargin === undefined) this.requestInitialMargin();
      });
    // What another order has taken can't be spent here again; for which symbols there is credit may be known late.
    toObservable(computed(() => `${String(this.moneyOf(draft.order))} ${String(this.hasCredit())}`))
      .pipe(skip(1), debounceTime(TimeIntervals.FiveHundredMSeconds), takeUntilDestroyed())
      .subscribe(() => {
        this.askBuyingPower();
      });
  }

  /** Charges of other figures must be neither shown nor confirmed. */
  renew(): void {
    this.fees.forget();
    setFields(this.draft.order, { commission: undefined, vat: undefined, stampDuty: undefined });
    setFields(this.draft.order, { initialMargin: undefined, initialMarginPercentage: undefined });
    this.follow();
  }

  /** The market alone has moved: what was known holds until the new figures are there. */
  follow(): void {
    this.requestInitialMargin();
    this.changes.next();
  }

  calculateCommission(): void {
    const { order, priceFactor } = this.draft;
    const price = this.tradeHelperService.getReferencePrice(order);
    if (!this.canBeCharged(price)) return;
    void this.fees.ask({
      securityAccountNumber: order.securityAccountNumber,
      symbolCode: order.symbolCode,
      orderPrice: tidyAmount(price / priceFactor),
      exchangeCode: order.exchangeCode,
      orderQuantity: order.orderQuantity,
      orderType: order.orderType,
      tradeSession: order.isOvernightSession ? TradingSession.OVN_MARKET : order.tradeSession,
      orderValue: order.orderVal,
      orderSide: order.side,
    });
  }

  /** Asks what can be bought on margin, where side, portfolio and symbol allow it. */
  validateMarginableBuyingPower(): void {
    this.draft.order.marginableBuyingPower = null;
    this.askBuyingPower();
  }

  /** The former figure holds until the answer comes. */
  private askBuyingPower(): void {
    const { securityAccountNumber, exchangeCode, symbolCode, side } = this.draft.order;
    this.buyingPower.forget();
    if (!this.hasCredit()) return;
    void this.buyingPower.ask({ securityAccountNumber, symbolCode, exchangeCode, orderSide: side });
  }

  private hasCredit(): boolean {
    const { order } = this.draft;
    const { securityAccountNumber, tradeEnabledPortfolioList } = order;
    const portfolio = tradeEnabledPortfolioList.find(entry => entry.securityAccountNumber === securityAccountNumber);
    return this.tradeHelperService.isMarginEnabled(order, portfolio);
  }

  private moneyOf({ securityAccountNumber: account }: OrderDraft['order']): number | undefined {
    return this.accountSummaryDataStore.getAccount(account)?.live().buyingPower;
  }

  /** Orders on deposit block a margin in place of their value. */
  private requestInitialMargin(): void {
    const { order } = this.draft;
    const kind = marginKind(order);
    this.margin.forget();
    const orderPrice = this.tradeHelperService.getReferencePrice(order);
    if (!kind || !this.canBeCharged(orderPrice)) return;
    const { securityAccountNumber, exchangeCode, symbolCode, side, orderQuantity, orderType } = order;
    const priced = { securityAccountNumber, exchangeCode, symbolCode, orderQuantity, orderPrice, orderType };
    void this.margin.ask(side ? { ...priced, side } : priced, kind);
  }

  /** What an order costs depends on who gives it. */
  private canBeCharged(price: number): boolean {
    const { securityAccountNumber, orderQuantity } = this.draft.order;
    return !!securityAccountNumber && toNumber(orderQuantity) > 0 && price > 0;
  }

  private takeMargin(initialMarginBefore: number, initialMarginAfter: number): void {
    const { order } = this.draft;
    const initialMargin = tidyAmount(initialMarginAfter - initialMarginBefore);
    const initialMarginPercentage = percentageOf(initialMargin, toNumber(order.orderVal));
    setFields(order, { initialMargin, initialMarginPercentage, initialMarginBefore, initialMarginAfter });
  }
}

function marginKind({
  isFutureOrder,
  isCFDOrder,
  isForexOrder,
  isSpotOrder,
}: OrderDraft['order']): MarginInstrumentKind | undefined {
  if (isFutureOrder) return MarginInstrumentKind.Futures;
  if (isCFDOrder) return MarginInstrumentKind.CFD;
  if (isForexOrder) return MarginInstrumentKind.Forex;
  return isSpotOrder ? MarginInstrumentKind.SpotOrder : undefined;
}
