/*
 * Shows the entry price, target and stop of one advisory, with a button each for buying and
 * selling. The prices are computed from the record and the stock's decimals; a click only emits
 * the action, and the parent, which knows the report, opens the trade. Whether a button is enabled
 * is also the parent's decision, through two inputs.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { ResearchRecord } from '@protocol/price/research-records';
import { formatPriceValue, getNumberOfDecimalPlaces } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { FactComponent } from '@app/widget-framework/fact/fact.component';

/**
 * The values are what `eventEmitter` carries. `Buy` is 0 and therefore falsy, so whoever receives
 * an action has to compare it and not test it for truth.
 */
export enum AdvisoryAction {
  Buy = 0,
  Sell = 1,
}

/** At which prices an adviser would buy or sell, and the way to the order. */
@Component({
  selector: 'app-research-rta',
  imports: [FactComponent],
  template: `
    <dl class="facts">
      @for (level of levels(); track level.name) {
        <div [appFact]="level.name">{{ level.text }}</div>
      }
    </dl>
    <div class="buttons">
      <button
        type="button"
        class="btn btn-buy btn--small"
        [attr.aria-label]="texts.BUY"
        [disabled]="!canBuy()"
        (click)="onBuyClick()"
      >
        {{ texts.BUY_LETTER }}
      </button>
      <button
        type="button"
        class="btn btn-sell btn--small"
        [attr.aria-label]="texts.SELL"
        [disabled]="!availableInPortfolio()"
        (click)="onSellClick()"
      >
        {{ texts.SELL_LETTER }}
      </button>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--sp-3);
      align-items: center;
      padding: 0 var(--sp-3) var(--sp-2);
      border-bottom: 1px solid var(--line-1);
    }
    .facts {
      flex: 1;
    }
    .buttons {
      display: flex;
      gap: var(--sp-1);
    }
  `,
})
export class ResearchRtaComponent {
  readonly rta = input.required<ResearchRecord>();
  /**
   * The defaults differ: without a word from the parent, buying is possible and selling is not,
   * since a sale depends on a holding.
   */
  readonly canBuy = input(true);
  readonly availableInPortfolio = input(false);
  readonly eventEmitter = output<{ readonly action: AdvisoryAction }>();

  protected readonly texts = injectTexts();
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly levels = computed(() => {
    const { exchangeCode = '', symbolCode = '', entryPrice, takeProfit, stopLoss } = this.rta();
    // Only reads the stock and does not follow it; in the research list the parent follows the
    // symbols of its advisories.
    const { decimalPlaces, isMetaLoaded } = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).live();
    // Until the stock's metadata is there, `decimalPlaces` says nothing yet, so each price is
    // written with its own number of decimals. Three prices may then differ in length until the
    // stock's count applies to all.
    const write = (price: number | undefined) =>
      formatPriceValue(price, isMetaLoaded ? decimalPlaces : getNumberOfDecimalPlaces(price));
    // The template tracks rows by name, so the three names have to differ.
    return [
      { name: this.texts.ENTRY_PRICE, text: write(entryPrice) },
      { name: this.texts.TAKE_PROFIT, text: write(takeProfit) },
      { name: this.texts.STOP_LOSS, text: write(stopLoss) },
    ];
  });

  protected onBuyClick(): void {
    this.eventEmitter.emit({ action: AdvisoryAction.Buy });
  }

  protected onSellClick(): void {
    this.eventEmitter.emit({ action: AdvisoryAction.Sell });
  }
}
