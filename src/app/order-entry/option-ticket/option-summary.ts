import { computed, inject, linkedSignal, untracked } from '@angular/core';
import { OptionStrategyType } from '@protocol/codes/options';
import { OrderSides, hasPrice, hasStopPrice, isPurchase } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { isolate } from '@app/core/formatting/isolate';
import { NO_NUMBER, formatNumber, formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { sumOf, toNumber, valueAtPrice } from '@app/stores/trading/money/amounts';
import { payoffOf } from '@app/stores/trading/options/payoff';
import { openingSide } from '@app/stores/trading/options/strategy-terms';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { referencePrice } from '@app/stores/trading/rules/order-value';
import { codeText } from '@app/core/formatting/code-text';
import { conditionText } from '@app/stores/trading/submission/describe-order';
import { AmendedOrders } from '@app/stores/trading/tickets/amended-orders.service';
import { hasCondition } from '@app/stores/trading/tickets/order-terms';
import { readableText } from '@app/stores/trading/tickets/typed-number';
import { isConditionMet } from '@app/stores/trading/tickets/watched-price';
import { SellerDuties } from '@app/stores/trading/tickets/seller-duties.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { injectAccountTotal } from '@app/widget-framework/order-tickets/account-total';
import { goodTillNote } from '../steps/good-till-note';
import { stopPriceNote } from '../steps/stop-loss-note';
import { payoffChart } from './payoff-chart';

interface SummaryRow {
  readonly name: string;
  readonly value: string;
  readonly isTotal?: boolean;
}

interface Result {
  readonly name: string;
  readonly value: string;
  readonly cssClass: string;
}

const terms: Readonly<Record<number, string>> = {
  0: 'PERIODICITY_MONTH',
  1: 'PERIODICITY_WEEK',
  3: 'PERIODICITY_MONTH',
  4: 'PERIODICITY_WEEK',
};

/** An order for options in words and figures, as it is read before it leaves. */
export class OptionSummary {
  private readonly accountTotal = injectAccountTotal();
  private readonly amendedOrders = inject(AmendedOrders);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly sellerDuties = inject(SellerDuties);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  private readonly contracts = computed(() =>
    this.order()
      .legsList.filter(({ isUnderlineStock }) => !isUnderlineStock)
      .map(({ stockEntity }) => stockEntity),
  );
  private readonly underlying = computed(() => this.order().optionEntity?.baseObject);
  private readonly currency = computed(() =>
    this.priceHelperService.getMajorCurrencyFromSymbolCurrency(this.contracts()[0]?.currency ?? ''),
  );
  private readonly priceFactor = computed(() =>
    this.priceHelperService.getPriceFactorFromSymbolCurrency(this.contracts()[0]?.currency ?? ''),
  );
  private readonly decimals = computed(() => this.priceHelperService.getDecimalPlacesFromCurrency(this.currency()));
  private readonly priceDecimals = computed(() => Math.max(this.contracts()[0]?.decimalPlaces ?? 2, 0));
  /** For one share; 0 while nobody trades. */
  readonly unitPrice = computed(() => {
    const { ask: bestAskPrice, bid: bestBidPrice } = this.order();
    return referencePrice(this.order(), { bestAskPrice, bestBidPrice, lastTradePrice: 0 });
  });
  /** The same in the currency in which it is paid. */
  readonly paidPrice = computed(() => valueAtPrice(1, this.unitPrice(), { priceFactor: this.priceFactor() }));
  /** Of the share when the confirmation has opened: what it says must not change under the customer's eyes. */
  private readonly sharePrice = linkedSignal<unknown, number>({
    source: this.underlying,
    computation: () => {
      const { lastTradePrice = 0, previousClosePrice = 0 } = untracked(this.underlying) ?? {};
      return lastTradePrice > 0 ? lastTradePrice : Math.max(previousClosePrice, 0);
    },
  });

  readonly legs = computed(() => {
    const { orderQuantity, side } = this.order();
    const action = `${this.texts[`OPT_ORD_SIDE_${side}`] ?? ''} ${formatQtyValue(orderQuantity)}`;
    return this.contracts().map(contract => ({ action, name: symbolName(contract) }));
  });

  readonly rows = computed((): readonly SummaryRow[] => {
    const { texts } = this;
    const { securityAccountNumber, tifType, orderType } = this.order();
    const lastDay = this.tradeHelperService.lastDayText(this.order());
    const [first] = this.contracts();
    return [
      ...this.amendedOrders.progressRows(this.order(), toNumber(this.order().orderQuantity)),
      ...this.heldBack(),
      { name: texts.PRICE, value: this.priceText() },
      { name: texts.ORD_TYPE, value: codeText(LocalizationKeyPrefix.OrderType, orderType, texts) },
      { name: texts.GOOD_TILL, value: codeText(LocalizationKeyPrefix.TifType, tifType, texts) },
      ...(lastDay ? [{ name: texts.EXPIRE_TIME, value: lastDay }] : []),
      ...(hasCondition(this.order()) ? [{ name: texts.CONDITIONS, value: conditionText(this.order(), texts) }] : []),
      { name: texts.OPTION_SERIES, value: this.texts[terms[Number(first?.optionSeries)] ?? ''] ?? NO_NUMBER },
      { name: texts.PORTFOLIO, value: this.userEntity.portfolioText(securityAccountNumber) },
      ...this.moneyRows(),
    ];
  });

  /** Only of what is opened, and only with a price. */
  private readonly payoff = computed(() => {
    const { selectedStrategy: strategy, side } = this.order();
    const strikes = this.contracts()
      .map(({ strikePrice }) => strikePrice)
      .toSorted((one, other) => one - other);
    const [price, sharePrice] = [this.unitPrice(), this.sharePrice()];
    const isPriced = price > 0 && (strategy !== OptionStrategyType.CoveredCall || sharePrice > 0);
    if (!strategy || !isPriced || side !== openingSide(strategy)) return undefined;
    return payoffOf({ strategy, strikes: [...new Set(strikes)], price, sharePrice });
  });
  readonly results = computed((): readonly Result[] | undefined => {
    const [payoff, { texts }] = [this.payoff(), this];
    if (!payoff) return undefined;
    const { maxLoss, maxProfit, breakEvens } = payoff;
    const profit = maxProfit === undefined ? texts.UNLIMITED : this.signed(this.worth(maxProfit));
    return [
      { name: texts.MAX_LOSS, value: this.signed(this.worth(maxLoss)), cssClass: colourOf(maxLoss) },
      { name: texts.MAX_PROFIT, value: profit, cssClass: colourOf(maxProfit ?? 1) },
      { name: texts.BREAKEVEN_POINT, value: breakEvens.map(price => this.writePrice(price)).join(' · '), cssClass: '' },
    ];
  });
  readonly diagram = computed(() => {
    const payoff = this.payoff();
    const { BREAKEVEN_POINT: breakEven = '', PROFIT: profit = '', LOSS: loss = '' } = this.texts;
    return (
      payoff &&
      payoffChart({
        points: payoff.points.map(([price, result]) => [price, this.worth(result)]),
        decimals: this.priceDecimals(),
        texts: { breakEven, profit, loss },
      })
    );
  });
  readonly diagramText = computed(() =>
    (this.results() ?? []).map(({ name, value }) => `${name}: ${value}`).join(', '),
  );

  /** What the order would wait for is there already. */
  readonly warnings = computed((): readonly string[] => {
    const [order, [contract]] = [this.order(), this.contracts()];
    const isMet = contract && !order.isAmendOrder && isConditionMet(order, contract);
    return [stopPriceNote(order, contract, this.texts), isMet ? this.texts.CONDITION_MET : undefined].filter(
      text => text !== undefined,
    );
  });

  readonly notes = computed((): readonly string[] => {
    const validity = goodTillNote(this.order(), this.texts);
    return [this.duty()?.text, this.payoffPrice(), validity].filter(text => text !== undefined);
  });

  private readonly duty = computed(() => {
    const { orderQuantity, selectedExpDate: expiry, selectedStrategy: strategy, side } = this.order();
    const [contract] = this.contracts();
    if (!contract || side !== OrderSides.ShortSell) return undefined;
    const quantity = toNumber(orderQuantity);
    return this.sellerDuties.ofWriter({ strategy, contract, underlying: this.underlying(), expiry, quantity });
  });

  constructor(private readonly order: () => OptionOrderEntity) {}

  private heldBack(): readonly SummaryRow[] {
    const { heldBack: value } = this.duty() ?? {};
    return value ? [{ name: this.texts.BLOCK, value }] : [];
  }

  /** On which the figures of a covered call rest. */
  private payoffPrice(): string | undefined {
    const { selectedStrategy: strategy, side } = this.order();
    const isCovered = strategy === OptionStrategyType.CoveredCall && side === openingSide(strategy);
    if (!isCovered || !(this.sharePrice() > 0)) return undefined;
    return this.texts.PAYOFF_SHARE_PRICE.replace('|SYMBOL|', () => isolate(symbolName(this.underlying()))).replace(
      '|PRICE|',
      this.writePrice(this.sharePrice()),
    );
  }

  private moneyRows(): readonly SummaryRow[] {
    const { texts } = this;
    const { commission, vat, stampDuty, orderType, orderVal, netOrdVal } = this.order();
    const write = (amount: number | string | null | undefined) => formatNumber(amount, this.decimals());
    const estimate = hasPrice(orderType) ? '' : '≈ ';
    const isKnown = toNumber(orderVal) > 0;
    const total = isKnown && commission !== undefined ? estimate + write(netOrdVal) : NO_NUMBER;
    return [
      { name: texts.VALUE, value: isKnown ? estimate + write(orderVal) : NO_NUMBER },
      {
        name: texts.COMMISSION_AND_VAT,
        value: commission === undefined ? NO_NUMBER : write(sumOf([toNumber(commission), toNumber(vat)])),
      },
      ...(toNumber(stampDuty) ? [{ name: texts.STMP_DUTY, value: write(stampDuty) }] : []),
      { name: `${texts.TOTAL} (${this.currency()})`, value: total, isTotal: true },
      ...(isKnown ? this.accountTotal(this.order(), toNumber(netOrdVal), this.currency()) : []),
    ];
  }

  private priceText(): string {
    const { orderPrice, orderType, stopPrice, side, ask, bid } = this.order();
    const limit = hasPrice(orderType) ? [readableText(orderPrice, this.priceDecimals())] : [];
    const stop = hasStopPrice(orderType) ? [`${this.texts.STOP_PRICE} ${this.writePrice(stopPrice)}`] : [];
    const market = isPurchase(side) ? ask : bid;
    return (
      [...limit, ...stop].join(', ') ||
      `${this.texts.MARKET_SHORTEN_TXT} (${market > 0 ? this.writePrice(market) : NO_NUMBER})`
    );
  }

  private worth(result: number): number {
    const [first] = this.contracts();
    const conversion = { unit: first?.lotSize ?? 1, priceFactor: this.priceFactor() };
    return valueAtPrice(toNumber(this.order().orderQuantity), result, conversion);
  }

  private signed(amount: number): string {
    return `${amount > 0 ? '+' : ''}${formatNumber(amount, this.decimals())}`;
  }

  private writePrice(price: number): string {
    return formatPriceValue(price, this.priceDecimals());
  }
}

function colourOf(amount: number): string {
  if (amount === 0) return 'blue-text';
  return amount > 0 ? 'green-text' : 'red-text';
}
