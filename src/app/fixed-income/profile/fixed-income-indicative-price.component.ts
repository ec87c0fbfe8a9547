import { Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { asyncScheduler, skip, throttleTime } from 'rxjs';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { TimeIntervals } from '@app/config/time-intervals';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { NO_NUMBER, percentText } from '@app/core/formatting/number-text';
import { PRICE_DECIMALS, YIELD_DECIMALS } from '@app/stores/market-data/profiles/bond-decimals';
import { yieldName } from '@app/stores/market-data/profiles/yield-name';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followBond } from './followed-bond';

/** What a bond costs now and what it yields; prices that bind nobody are marked. */
@Component({
  selector: 'app-fixed-income-pricing',
  imports: [DataStateComponent, DelayedChipComponent, FactComponent, WIDGET_FRAME],
  templateUrl: './fixed-income-indicative-price.component.html',
  styleUrl: './fixed-income-indicative-price.component.scss',
})
export class FixedIncomeIndicativePriceComponent extends BaseWidgetComponent {
  private readonly dateTexts = inject(DateTexts);
  protected readonly bond = followBond();

  protected readonly prices = computed(() => {
    const [bond, quote] = [this.bond.profile(), this.bond.stock()?.live()];
    if (!bond || !quote) return undefined;
    const { ASK, BID, LAST } = this.texts;
    return [
      { name: BID, value: priceText(quote.bestBidPrice), isIndicative: !!bond.indicativeBi },
      { name: ASK, value: priceText(quote.bestAskPrice), isIndicative: !!bond.indicativeAsk },
      { name: LAST, value: priceText(quote.lastTradePrice) },
      { name: this.texts[yieldName(bond)], value: percentText(bond.ytm, YIELD_DECIMALS) },
    ];
  });
  protected readonly isIndicative = computed(() => !!this.prices()?.some(price => price.isIndicative));
  protected readonly lastUpdated = computed(() => {
    const time = this.bond.profile()?.lastUpdated;
    return time ? `${this.dateTexts.formatDate(time, dateTimeFormats.defaultDateTimeFormat)} GMT` : NO_NUMBER;
  });
  private readonly livePrices = computed(() => {
    const { bestAskPrice, bestBidPrice, lastTradePrice } = this.bond.stock()?.live() ?? {};
    return [bestBidPrice, bestAskPrice, lastTradePrice].join();
  });

  constructor() {
    super();
    // Prices are live, the yield is not: beside a new price the former one would be wrong.
    toObservable(this.livePrices)
      .pipe(
        skip(1),
        throttleTime(TimeIntervals.FiveSeconds, asyncScheduler, { leading: true, trailing: true }),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        this.bond.renew();
      });
  }
}

/** A price of 0 is none. */
function priceText(price: number): string {
  return percentText(price > 0 ? price : undefined, PRICE_DECIMALS);
}
