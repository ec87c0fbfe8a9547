/*
 * Puts an exercise into sentences: the shares that are bought or sold, the price and the amount,
 * what the market makes of them, and a warning where money is lost. The order's codes lead to the
 * contract and the contract to its underlying. Both go with the quantity into one calculation,
 * whose result feeds the sentences and the warning alike.
 */
import { Component, computed, inject, input } from '@angular/core';
import { OptionType } from '@protocol/codes/options';
import { formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { exerciseValue } from '@app/stores/trading/options/exercise';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { describeMoney } from '@app/stores/trading/submission/describe-money';
import { IconComponent } from '@app/widget-framework/icon/icon.component';

/** What changes hands, in words, beside what the market takes or pays for the same shares. */
@Component({
  selector: 'app-exercise-terms',
  imports: [IconComponent],
  template: `
    <p>{{ deal() }}</p>
    @if (warning(); as text) {
      <p class="note"><app-icon name="triangle-alert icon--small" />{{ text }}</p>
    }
  `,
  styles: `
    .note {
      margin-top: var(--sp-2);
    }
  `,
})
export class ExerciseTermsComponent {
  readonly order = input.required<OrderTicketEntity>();

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly texts = injectTexts();

  /**
   * Found by the codes of the order and not by its stockEntity, which may be unset. There is a
   * stock in any case, so the steps below need no check for a missing one.
   */
  private readonly contract = computed(() => {
    const { exchangeCode, symbolCode } = this.order();
    return this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
  });
  private readonly underlying = computed(() => {
    const { underlyingExchange, underlingStock } = this.contract().live();
    return this.exchangeDataStore.getOrAddStock([underlyingExchange, underlingStock]);
  });
  /**
   * An order without a quantity counts as 0 contracts. The market price is undefined while the
   * underlying has neither a last price nor a previous close.
   */
  private readonly value = computed(() => {
    const contract = this.contract().live();
    const priceFactor = this.priceHelperService.getPriceFactorFromSymbolCurrency(contract.currency);
    const conversion = { unit: contract.lotSize, priceFactor };
    return exerciseValue(this.order().orderQuantity ?? 0, contract, priceOf(this.underlying().live()), conversion);
  });

  /**
   * A call buys the shares and a put sells them; whatever is not a call gets the words of a sale.
   * The strike is written with the decimal places of the underlying, as it is a price for its
   * shares.
   */
  protected readonly deal = computed(() => {
    const { EXERCISE_BUYS, EXERCISE_IS_FINAL, EXERCISE_MARKET_VALUE, EXERCISE_SELLS } = this.texts;
    const [{ optionType, strikePrice }, underlying] = [this.contract().live(), this.underlying().live()];
    const { amount, marketAmount, shares } = this.value();
    const deal = describeMoney(optionType === Number(OptionType.Call) ? EXERCISE_BUYS : EXERCISE_SELLS, {
      QUANTITY: formatQtyValue(shares),
      SYMBOL: symbolName(underlying),
      PRICE: formatPriceValue(strikePrice, underlying.decimalPlaces),
      AMOUNT: this.money(amount),
    });
    // Without a market amount this is falsy, and the filter below drops it before joining, so that
    // the first sentence and the last stand together with a single space.
    const market = marketAmount && describeMoney(EXERCISE_MARKET_VALUE, { AMOUNT: this.money(marketAmount) });
    return [deal, market, EXERCISE_IS_FINAL].filter(Boolean).join(' ');
  });
  /**
   * A loss of 0 gives undefined, and the template then draws no note at all.
   */
  protected readonly warning = computed(() => {
    const { loss } = this.value();
    return loss > 0 ? describeMoney(this.texts.EXERCISE_LOSES, { AMOUNT: this.money(loss) }) : undefined;
  });

  /**
   * The currency is derived from that of the contract, as the price factor in value() is: both
   * need the same source for number and unit to agree.
   */
  private money(amount: number): string {
    const currency = this.priceHelperService.getMajorCurrencyFromSymbolCurrency(this.contract().live().currency);
    return this.priceHelperService.moneyText(amount, currency);
  }
}

/** The last one, else the previous close: no share costs 0. */
function priceOf({ lastTradePrice, previousClosePrice }: Pick<StockEntity, 'lastTradePrice' | 'previousClosePrice'>) {
  // A last price of 0 with a close of 41.2 gives 41.2; two zeros give undefined, which is not the
  // same as a price of 0.
  return [lastTradePrice, previousClosePrice].find(price => price > 0);
}
