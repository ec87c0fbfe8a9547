/*
 * Reacts to what the customer types or switches and keeps quantity, amount, price and charges of
 * the order in line. Each edit changes the shared order first and then has it worked out; charges
 * follow through a subject that waits for a pause in the changes. Once the order is in a step
 * towards confirmation, neither the delayed charges nor the automatic price touch it.
 */
import { Directive, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, debounceTime } from 'rxjs';
import { OrderSides, TifTypes, isPurchase } from '@protocol/codes/orders';
import { TimeIntervals } from '@app/config/time-intervals';
import { formatNumberTrimDecimals } from '@app/core/formatting/number-text';
import { Preferences } from '@app/core/preferences/preferences';
import { isInStep } from '../ticket/order-steps';
import { TicketSubmission } from './ticket-submission';

/** What happens while an order is filled in: by quantity or by amount, with charges that follow. */
@Directive()
export abstract class TicketEntry extends TicketSubmission {
  /**
   * Stays 1 until a real lot is known; onSwitchToValue then falls back on the order's own lot
   * size.
   */
  readonly lotSize = signal(1);

  private readonly changes = new Subject<void>();

  constructor() {
    super();
    // A burst of changes leads to one calculation, half a second after the last.
    // takeUntilDestroyed without an argument needs the injection context, so this has to stay in
    // the constructor.
    this.changes.pipe(debounceTime(TimeIntervals.FiveHundredMSeconds), takeUntilDestroyed()).subscribe(() => {
      // Tested when the pause ends, not when the change was made: the order may have been
      // submitted in between, and submitting calculates the charges itself.
      if (!isInStep(this.orderEntity)) this.calculateCommission();
    });
  }

  override onOrderSideChange(side: OrderSides | undefined = this.orderEntity.side, keepValues = false): void {
    super.onOrderSideChange(side, keepValues);
    this.validateMarginableBuyingPower();
    if (!keepValues) this.applyPriceOption();
  }

  onSwitchToQuantity(): void {
    const order = this.orderEntity;
    const quantity = order.orderQuantity;
    // An empty or zero quantity counts as whole, so it doesn't lock the order type.
    const isFraction = !!quantity && !Number.isInteger(quantity);
    order.byOrderQuantity = true;
    order.isFractionalTrading = this.isFractionalTradingEnableForExchange && isFraction;
    this._disableOrderType = order.isFractionalTrading;
    this.afterSwitch();
  }

  /** Where only whole lots can be ordered, the customer learns that his amount buys a rounded quantity. */
  onSwitchToValue(): void {
    const order = this.orderEntity;
    const canHoldParts = this.isFractionalTradingEnableForExchange && isPurchase(order.side);
    // A sale that is already fractional stays so, though only purchases become fractional by this
    // switch.
    order.isFractionalTrading = canHoldParts || order.isFractionalTrading;
    this._disableOrderType = order.isFractionalTrading;
    if (!this.isFractionalTradingEnableForExchange && !order.isCryptoOrder) {
      this.showSnackBar(this.texts.QUANTITY_ROUNDED_MSG, 'snack-fail');
      const step = this.lotSize() > 1 ? this.lotSize() : (order.lotSize ?? 1);
      // Rounds down to whole lots: with a step of 10, 37 becomes 30 and 7 becomes 0.
      if (order.orderQuantity) order.orderQuantity = Math.floor(order.orderQuantity / step) * step;
    }
    this.updateQtyValueField();
    order.byOrderQuantity = false;
    this.afterSwitch();
  }

  /** What is smaller than the smallest coin counts no more than it would when the order is shown. */
  onOrderAmountChange(amount: number | undefined): void {
    const order = this.orderEntity;
    order.orderValNum =
      amount === undefined ? undefined : Number(formatNumberTrimDecimals(amount, order.decimalPlaces));
    this.workOut(true);
  }

  protected override onFractionalTradingEnabled(isEnabled: boolean): void {
    const order = this.orderEntity;
    order.isFractionalTrading = isEnabled && this.isFractionalTradingEnableForExchange;
    // Switching it off leaves time in force and entry mode as they are. Switched on, the order
    // becomes a day order, with purchases entered by amount and sales by quantity.
    if (!order.isFractionalTrading) return;
    order.tifType = TifTypes.DAY_ORDER;
    order.byOrderQuantity = !isPurchase(order.side);
  }

  protected override onOrderPriceQntyChange(isTyped = false): void {
    super.onOrderPriceQntyChange(isTyped);
    // Any change clears all marks, not just that of the edited field; the next submit finds the
    // problems afresh.
    this.wrongFields.set(new Set());
    this.changes.next();
  }

  protected override fillUntouched(): void {
    super.fillUntouched();
    // A price that the customer is about to confirm must not move under him.
    if (!isInStep(this.orderEntity)) this.applyPriceOption();
  }

  /** The price that the customer has chosen for new orders replaces the usual one, not one that he has typed. */
  protected applyPriceOption(): void {
    const order = this.orderEntity;
    if (order.isAmendOrder || order.isPriceDirty || this.isMarketOrder) return;
    const { OrderTicketBuyOrderPriceOption, OrderTicketSellOrderPriceOption } = Preferences;
    const key = isPurchase(order.side) ? OrderTicketBuyOrderPriceOption : OrderTicketSellOrderPriceOption;
    const price = this.setInitialOrderPrice(this.preferencesService.getPrefAsString(key));
    // An option that yields no price leaves the present one standing.
    if (price !== undefined) this.onOrderPriceChange(price);
  }

  /**
   * Comes last in both switches, since the figures are worked out from the flags set before it.
   */
  private afterSwitch(): void {
    this.orderEntity.isDirty = true;
    this.workOut();
  }
}
