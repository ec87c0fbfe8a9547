import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { OrderTypes, TradingSession, hasPrice, hasStopPrice, isPurchase, isSale } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { isolate } from '@app/core/formatting/isolate';
import { NO_NUMBER, formatNumber, formatQtyValue, withUnit } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { orderedSymbolName } from '@app/stores/market-data/quotes/symbol-name';
import { sumOf, toNumber } from '@app/stores/trading/money/amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { isSentByAmount } from '@app/stores/trading/rules/order-value';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { codeText } from '@app/core/formatting/code-text';
import { conditionText, quantityText, sideText } from '@app/stores/trading/submission/describe-order';
import { hasCondition, isProtectiveSale, shownTif } from '@app/stores/trading/tickets/order-terms';
import { AmendedOrders } from '@app/stores/trading/tickets/amended-orders.service';
import { PurchaseMoneyService } from '@app/stores/trading/tickets/purchase-money.service';
import { SellerDuties, SellerDuty } from '@app/stores/trading/tickets/seller-duties.service';
import { isOnDeposit, isOnMargin } from '@app/stores/trading/tickets/submission-kinds';
import { readableText } from '@app/stores/trading/tickets/typed-number';
import { FactComponent } from '../fact/fact.component';
import { IconComponent } from '../icon/icon.component';
import { injectAccountTotal } from './account-total';
import { TotalDirective } from './total.directive';

interface Payment {
  /** How much of a purchase is owed. */
  readonly credit: number;
  /** All that there is, where it isn't enough. */
  readonly tooLittle: number | undefined;
  readonly duty: SellerDuty | undefined;
}

interface SummaryRow {
  readonly name: string;
  readonly value: string;
  readonly isTotal?: boolean;
}

/** Everything that leaves with an order, to be read before it is confirmed. */
@Component({
  selector: 'app-order-summary',
  imports: [FactComponent, IconComponent, TotalDirective],
  template: `
    <dl class="sums">
      @for (row of rows(); track row.isTotal ? 'total' : $index) {
        <div [appFact]="row.name" [appTotal]="row.isTotal">{{ row.value }}</div>
      }
    </dl>
    @if (shortfall(); as text) {
      <p class="note"><app-icon name="triangle-alert icon--small" />{{ text }}</p>
    }
    @if (duty(); as duty) {
      <p class="note"><app-icon name="uni-info icon--small" />{{ duty.text }}</p>
    }
  `,
  styles: `
    /* Its warning stands among those that its owner adds. */
    :host {
      display: contents;
    }

    .sums {
      --fact-height: 22px;
    }
    @media (max-height: 500px) {
      .sums {
        --fact-height: 18px;
      }
    }
    /* In a low area: all of it, down to the total, is in sight with the button. */
    @container (max-height: 331px) and (min-width: 480px) {
      .sums {
        --fact-height: 18px;

        display: block;
        columns: 2;
        column-gap: var(--sp-5);
      }

      .sums > div {
        display: flex;
        justify-content: space-between;
        column-gap: var(--sp-2);
        break-inside: avoid;
      }
    }
  `,
})
export class OrderSummaryComponent {
  readonly order = input.required<OrderTicketEntity>();

  private readonly accountTotal = injectAccountTotal();
  private readonly amendedOrders = inject(AmendedOrders);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly texts = injectTexts();
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly purchaseMoney = inject(PurchaseMoneyService);
  private readonly sellerDuties = inject(SellerDuties);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /** Stays as it was read once the order leaves: its money and shares are held back at once, and would count twice. */
  private readonly payment = linkedSignal<Payment & { readonly isLeaving: boolean }, Payment>({
    source: () => {
      const order = this.order();
      const currency = this.currencyOf(order);
      const tooLittle = this.purchaseMoney.tooLittleFor(order, currency);
      // Nobody lends what is above the buying power.
      const credit = tooLittle === undefined ? this.purchaseMoney.creditFor(order, currency) : 0;
      return { credit, tooLittle, duty: this.sellerDuties.ofOrder(order), isLeaving: order.step === 'sending' };
    },
    computation: (now, previous) => (now.isLeaving && previous ? previous.value : now),
  });
  protected readonly shortfall = computed(() => {
    const { tooLittle } = this.payment();
    if (tooLittle === undefined) return '';
    const money = this.priceHelperService.moneyText(tooLittle, this.currencyOf(this.order()));
    return this.texts.ORDER_ABOVE_BUYING_POWER.replace('|AMOUNT|', isolate(money));
  });
  protected readonly duty = computed(() => this.payment().duty);
  protected readonly rows = computed((): readonly SummaryRow[] => {
    const order = this.order();
    // Nobody knows yet at which of its levels a holding will be sold.
    const money = isProtectiveSale(order) ? [] : this.moneyRows(order);
    return [...this.orderRows(order), ...this.conditionRows(order), ...money];
  });

  private orderRows(order: OrderTicketEntity): readonly SummaryRow[] {
    const { texts } = this;
    const { exchangeCode, orderType, securityAccountNumber } = order;
    return [
      { name: texts.SIDE, value: sideText(order, texts) },
      { name: texts.SYMBOL, value: orderedSymbolName(this.stockOf(order), exchangeCode) },
      { name: isOnDeposit(order) ? texts.CONTRACTS : texts.QTY, value: quantityText(order) },
      ...this.amendedOrders.progressRows(order, toNumber(order.orderQuantity)),
      ...(isProtectiveSale(order) ? [] : [{ name: texts.PRICE, value: this.priceText(order) }]),
      { name: texts.ORDER_TYPE, value: codeText(LocalizationKeyPrefix.OrderType, orderType, texts) },
      { name: texts.TIME_IN_FORCE, value: codeText(LocalizationKeyPrefix.TifType, shownTif(order), texts) },
      { name: texts.PORTFOLIO, value: this.userEntity.portfolioText(securityAccountNumber) },
    ];
  }

  /** Only what the order has of these. */
  private conditionRows(order: OrderTicketEntity): readonly SummaryRow[] {
    const { texts } = this;
    const { stopPrice, formatedTrailValue, stopLossVal, takeProfitVal, maximumFlow } = order;
    const [lastDay, session] = [this.tradeHelperService.lastDayText(order), this.sessionText(order)];
    const price = (value: number) => this.inUnit(readableText(value, this.stockOf(order).decimalPlaces), order);
    const rows: (SummaryRow | false)[] = [
      hasStopPrice(order.orderType) && !isProtectiveSale(order) && { name: texts.STOP_PRICE, value: price(stopPrice) },
      order.orderType === OrderTypes.TrailingStop && { name: texts.TRAILING_BY, value: formatedTrailValue },
      !!stopLossVal && { name: texts.STOP_LOSS_PRICE, value: price(stopLossVal) },
      !!takeProfitVal && { name: texts.LIMIT_PRICE, value: price(takeProfitVal) },
      hasCondition(order) && { name: texts.CONDITIONS, value: conditionText(order, texts, this.unitOf(order)) },
      !!lastDay && { name: texts.EXPIRE_TIME, value: lastDay },
      !!session && { name: texts.TRADE_SESSION, value: session },
      order.isAllOrNoneSelected && { name: texts.ALL_OR_NONE, value: texts.YES },
      order.dayOrder && { name: texts.DAY_ORDER_MARGIN, value: texts.YES },
      maximumFlow > 0 && { name: texts.DISCLOSED, value: formatQtyValue(maximumFlow) },
    ];
    return rows.filter(row => row !== false);
  }

  /**
   * In the money of the market; a total without the charges would promise too little. The value of an order on deposit is
   * never paid: its charges are, and what else comes of it is known once it has traded.
   */
  private moneyRows(order: OrderTicketEntity): readonly SummaryRow[] {
    const { texts } = this;
    const { commission, vat, stampDuty, fixedBlockLimit, orderVal, netOrdVal, decimalPlaces } = order;
    const write = (amount: number | string | null | undefined) => formatNumber(amount, decimalPlaces);
    const estimate = !hasPrice(order.orderType) && !isSentByAmount(order) ? '≈ ' : '';
    // American regulators take their fees from each sale, which are known only afterwards.
    const isReduced = isSale(order.side) && this.priceHelperService.isUSStock(order.exchangeCode);
    const currency = this.currencyOf(order);
    const credit = commission === undefined ? 0 : this.payment().credit;
    const held = isPurchase(order.side) ? write(fixedBlockLimit) : NO_NUMBER;
    const { heldBack } = this.duty() ?? {};
    const hasMargin = isOnMargin(order);
    const [name, total] = hasMargin
      ? [texts.CHARGES, sumOf([commission, vat, stampDuty].map(toNumber))]
      : [texts.TOTAL, netOrdVal];
    return [
      { name: texts.VALUE, value: estimate + write(orderVal) },
      { name: texts.COMMISSION, value: write(commission) },
      { name: texts.VAT, value: write(vat) },
      ...(Number(stampDuty) ? [{ name: texts.STMP_DUTY, value: write(stampDuty) }] : []),
      ...(fixedBlockLimit ? [{ name: texts.KCC_APPROX_FEE, value: held }] : []),
      ...(hasMargin ? [{ name: `${texts.INIT_MARG} (${currency})`, value: write(order.initialMargin) }] : []),
      {
        name: `${name} (${currency})`,
        value: commission === undefined ? NO_NUMBER : (isReduced ? '≈ ' : estimate) + write(total),
        isTotal: true,
      },
      ...(hasMargin ? [] : this.accountTotal(order, toNumber(netOrdVal), currency)),
      ...(heldBack ? [{ name: texts.BLOCK, value: heldBack }] : []),
      ...(credit > 0 ? [{ name: texts.PAID_ON_CREDIT, value: estimate + write(credit) }] : []),
    ];
  }

  private currencyOf(order: OrderTicketEntity): string {
    return this.priceHelperService.getMajorCurrencyFromSymbolCurrency(this.stockOf(order).currency);
  }

  private stockOf({ exchangeCode, symbolCode }: OrderTicketEntity) {
    return this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).live();
  }

  private priceText(order: OrderTicketEntity): string {
    if (!hasPrice(order.orderType)) return this.texts.MARKET_SHORTEN_TXT;
    return this.inUnit(readableText(order.orderPrice, this.stockOf(order).decimalPlaces), order);
  }

  /** Prices may count in hundredths or thousandths of the money in which the total stands. */
  private inUnit(text: string, order: OrderTicketEntity): string {
    return withUnit(text, this.unitOf(order));
  }

  private unitOf(order: OrderTicketEntity): string {
    return this.priceHelperService.getPriceUnit(this.stockOf(order));
  }

  /** Empty for regular hours. */
  private sessionText(order: OrderTicketEntity): string {
    const { tradeSession, tradeSessionList } = order;
    if (order.isOutsideRTH && order.isOutsideRTHEnabledExchange) return this.texts.OUTSIDE_RTH;
    if (order.isOvernightSession) return this.texts.OVERNIGHT_ORDER;
    if (!tradeSession || tradeSession === String(TradingSession.MARKET_HOURS)) return '';
    return tradeSessionList?.find(({ id }) => id === tradeSession)?.value ?? tradeSession;
  }
}
