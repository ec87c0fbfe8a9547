import { computed, inject } from '@angular/core';
import { OrderSides, isPurchase, isSale } from '@protocol/codes/orders';
import { NO_NUMBER, formatNumber, formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { sumOf, toNumber } from '../money/amounts';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { AmendedOrders } from './amended-orders.service';
import { OrderDraft } from './order-draft';
import { isProtectiveSale } from './order-terms';
import { PurchaseMoneyService } from './purchase-money.service';

/** What a ticket says of its order while it is filled in: sums in the money of the market, and what doesn't fit. */
export class OrderFigures {
  private readonly amendedOrders = inject(AmendedOrders);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly purchaseMoney = inject(PurchaseMoneyService);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);

  /** The money in which prices of the symbol are written. */
  readonly priceUnit = computed(() => this.priceHelperService.getPriceUnit(this.draft.stock.live()));
  readonly currency = computed(() => (this.draft.order.symbolCode ? this.draft.currency : ''));
  private readonly money = computed(() => this.purchaseMoney.moneyFor(this.draft.order, this.currency()));
  readonly buyingPower = computed(() => this.writeMoney(this.money()?.amount));
  /** Empty where nothing is bought on credit. */
  readonly ownMoney = computed(() => {
    const own = this.money()?.own;
    return own === undefined ? '' : this.writeMoney(own);
  });
  /** What is held; for a sale it counts as much as the money for a purchase. */
  readonly held = computed(() => formatQtyValue(Math.abs(this.draft.holding?.live().qty ?? 0)));
  /** Also where nothing is sold short yet: it must not read as if the customer owned nothing. */
  readonly isHeldShort = computed(() => {
    const { holding, order } = this.draft;
    const isForShort = order.side === OrderSides.ShortSell || order.side === OrderSides.BuyToCover;
    return isForShort || toNumber(holding?.live().qty) < 0;
  });
  readonly value = computed(() => (this.draft.terms().value ? this.write(this.draft.order.orderVal) : NO_NUMBER));
  /** Nobody knows at which of its levels a holding will be sold, nor what that costs. */
  private readonly isPriced = computed(
    () => this.draft.order.commission !== undefined && !isProtectiveSale(this.draft.order),
  );
  readonly charges = computed(() => {
    const { commission, vat, stampDuty } = this.draft.order;
    return this.isPriced() ? this.write(sumOf([commission, vat, stampDuty].map(toNumber))) : NO_NUMBER;
  });
  /** Empty where nothing is held back on top of a purchase. */
  readonly heldBack = computed(() => {
    const { side, fixedBlockLimit } = this.draft.order;
    return isPurchase(side) && fixedBlockLimit ? this.write(fixedBlockLimit) : '';
  });
  readonly total = computed(() => (this.isPriced() ? this.write(this.draft.order.netOrdVal) : NO_NUMBER));
  /** Empty where each single unit can be had. */
  readonly lotSize = computed(() => (this.draft.lotSize === 1 ? '' : formatQtyValue(this.draft.lotSize)));
  readonly quantity = computed(() => formatQtyValue(this.draft.order.orderQuantity));

  /** Of the order that is amended; undefined while nothing of it was traded. */
  readonly progress = computed(() => {
    const filled = this.amendedOrders.filledOf(this.draft.order);
    const open = Math.max(sumOf([toNumber(this.draft.order.orderQuantity), -filled]), 0);
    return filled ? { filled: formatQtyValue(filled), open: formatQtyValue(open) } : undefined;
  });

  /** Sales and purchases that end a short position live on what is held, not on money: its own pays for the latter. */
  readonly isOfHeld = computed(() => {
    const { side } = this.draft.order;
    return isSale(side) || side === OrderSides.BuyToCover;
  });
  /** Told at once; the order can be sent all the same, since the brokerage decides. */
  readonly shortfall = computed(() => {
    const money = this.purchaseMoney.tooLittleFor(this.draft.order, this.currency());
    return money === undefined ? '' : this.texts.MORE_THAN_YOU_CAN_PAY;
  });
  /** Why the exchange may refuse the price: it lies between two steps, or outside the limits of the day. */
  readonly priceHint = computed(() => {
    const { orderPrice } = this.draft.order;
    const { min, max, decimalPlaces } = this.draft.stock.live();
    const price = toNumber(orderPrice);
    if (!this.draft.terms().price || !(price > 0)) return '';
    const stepHint = this.stepHint(price);
    if (stepHint) return stepHint;
    if (!(min > 0 && price < min) && !(max > 0 && price > max)) return '';
    const limits = [min, max].map(limit => formatPriceValue(Math.max(limit, 0), Math.max(decimalPlaces, 0)));
    return this.texts.PRICE_LIMITS_ARE.replace('|MIN|', limits[0] ?? '').replace('|MAX|', limits[1] ?? '');
  });

  constructor(private readonly draft: OrderDraft) {}

  /** Of any price that lies between two steps. */
  stepHint(price: number | null | undefined): string {
    const { marketID } = this.draft.stock.live();
    const { exchangeCode } = this.draft.order;
    const { tickValue } = this.tradeHelperService.validatePriceTickRequired(exchangeCode, marketID, price ?? 0);
    return tickValue ? this.texts.PRICE_STEP_IS.replace('|STEP|', String(tickValue)) : '';
  }

  write(amount: number | string | null | undefined): string {
    return formatNumber(amount, this.draft.order.decimalPlaces);
  }

  /** Never rounded up: whoever spends more than that is refused. */
  private writeMoney(amount: number | undefined): string {
    return formatNumber(amount, this.draft.order.decimalPlaces, false, true);
  }
}
