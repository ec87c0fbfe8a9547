/*
 * Shows an order as a list of named facts just before it leaves. LastStep says which order is
 * shown and whether it has been sent, and the rows are computed from that order instead of from
 * the input. The amount and the available sum come from the ticket and are held still once the
 * order is sent. Purchases and redemptions share the first rows and the closing sums, and differ
 * in what stands between.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { isPurchase } from '@protocol/codes/orders';
import { injectTexts } from '@app/core/localization/inject-texts';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { readableText } from '@app/stores/trading/tickets/typed-number';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { isTopUp } from './fund-order';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { LastStep } from '@app/widget-framework/order-tickets/last-step';
import { LastStepComponent } from '@app/widget-framework/order-tickets/last-step.component';
import { injectAmountSums } from '@app/widget-framework/order-tickets/amount-sums';
import { TotalDirective } from '@app/widget-framework/order-tickets/total.directive';

interface Row {
  readonly name: string;
  readonly value: string;
  /**
   * Not set by the rows written out in this class, so it can come in only through what sumsOf
   * returns.
   */
  readonly isTotal?: boolean;
}

/** The last look at an order for a fund or a strategy, before it is sent. Nothing can be changed here. */
@Component({
  selector: 'app-fund-order-confirmation',
  imports: [FactComponent, LastStepComponent, TotalDirective],
  templateUrl: './fund-order-confirmation.component.html',
  styleUrl: '../steps/order-confirmation.component.scss',
})
export class FundOrderConfirmationComponent {
  readonly orderEntity = input.required<OrderTicketEntity>();
  /** The investment that the order adds to or gives back. */
  readonly holdingEntity = input<HoldingEntity>();
  /**
   * Gates the row with the investment number: a holding passed in without this flag adds no such
   * row.
   */
  readonly isHoldingEntityAvailable = input(false);
  /**
   * Shown for redemptions only, and as money even for a fund, whose quantity below it is in units.
   */
  readonly availableAmount = input(0);
  /** What the order moves, without its charges. */
  readonly amount = input(0);
  readonly symbolLongDesc = input('');
  /** It stands in a window beside the ticket, which can be edited once that is closed. */
  readonly isOneStopTrading = input(false);
  /** Of the ticket. */
  readonly outletId = input<string>();
  readonly edited = output();

  /**
   * Gets the inputs themselves and not their values, because a required input throws when it is
   * read before the parent has set it, as it would be here.
   */
  readonly lastStep = new LastStep(this.orderEntity, { outletId: this.outletId });

  private readonly sumsOf = injectAmountSums();
  /**
   * Keeps both figures in one value, so that they are held and released together.
   */
  private readonly current = computed(() => ({ amount: this.amount(), available: this.availableAmount() }));
  /** The order takes its units before its answer comes, and the ticket empties itself before this step closes. */
  private readonly shown = linkedSignal<ReturnType<typeof this.current>, ReturnType<typeof this.current>>({
    source: this.current,
    // Until the order is sent the current pair passes through. Afterwards the previous pair is
    // returned, so 1,200 available stays 1,200 when the input drops to 0. The first computation
    // has no previous pair and takes the current one in either case.
    computation: (current, previous) => (previous && this.lastStep.isSent() ? previous.value : current),
  });
  private readonly fundDecimals = inject(BUILD_ENVIRONMENT).devConfig.decimals.order.fund;
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly texts = injectTexts();

  protected readonly isBuying = computed(() => isPurchase(this.lastStep.shownOrder().side));
  protected readonly rows = computed((): readonly Row[] => {
    const order = this.lastStep.shownOrder();
    const { texts } = this;
    // Gives false, undefined or the number; an empty number counts as none, so no row appears
    // without a value.
    const investmentId = this.isHoldingEntityAvailable() && this.holdingEntity()?.investmentID;
    return [
      { name: texts.SIDE, value: this.requestText(order) },
      { name: texts.PORTFOLIO, value: this.userEntity.portfolioText(order.securityAccountNumber) },
      ...(investmentId ? [{ name: texts.INVESTMENT_ID, value: investmentId }] : []),
      ...(this.isBuying() ? this.purchaseRows(order) : this.redemptionRows(order)),
      ...this.sumsOf(order, this.shown().amount, order.currency ?? ''),
    ];
  });

  private requestText(order: OrderTicketEntity): string {
    // Settles redemptions first, so isTopUp is asked of purchases alone.
    if (!this.isBuying()) return this.texts.REDEEM;
    return isTopUp(order) ? this.texts.TOP_UP : this.texts.BUY;
  }

  private purchaseRows({ investmentAmount, currency = '' }: OrderTicketEntity): readonly Row[] {
    return [{ name: this.texts.SUB_AMOUNT, value: this.money(investmentAmount, currency) }];
  }

  private redemptionRows(order: OrderTicketEntity): readonly Row[] {
    // orderQuantity has two meanings here: for a fund it counts units and is cut to the fund
    // decimals, for a strategy it is a sum of money. A quantity of 70 thus reads as 70 units or as
    // 70 in the order's currency.
    const { currency = '', isFundOrder, isPartialRedeem, orderQuantity } = order;
    const { texts } = this;
    return [
      { name: texts.AVAILABLE_AMOUNT, value: this.money(this.shown().available, currency) },
      { name: texts.PARTIAL_REDEM, value: isPartialRedeem ? texts.YES : texts.NO },
      isFundOrder
        ? { name: texts.REDEM_QTY, value: readableText(orderQuantity, this.fundDecimals) }
        : { name: texts.REDEM_INVESTED, value: this.money(orderQuantity, currency) },
    ];
  }

  private money(amount: number | null | undefined, currency: string): string {
    return this.priceHelperService.moneyText(amount, currency);
  }
}
