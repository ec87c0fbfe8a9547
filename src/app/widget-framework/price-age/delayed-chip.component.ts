import { Component, computed, inject, input } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';

/** Marks prices that arrive late, beside the symbol or the price: `<app-delayed-chip [symbol]="[exchange, symbol]" />`. */
@Component({
  selector: 'app-delayed-chip',
  template: `
    @if (explanation(); as text) {
      <span class="chip chip--warn" [title]="text">{{ texts.DELAYED }}</span>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      flex: none;
    }
    :host(.is-small) .chip {
      padding: 0 3px;
      font-size: var(--fs-micro);
    }
  `,
})
export class DelayedChipComponent {
  readonly symbol = input.required<SymbolPair>();

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly userState = UserState.getInstance();
  protected readonly texts = injectTexts();

  /** Empty for prices that arrive in time. */
  protected readonly explanation = computed(() => {
    const { isDelayed, delayTime } = this.exchangeDataStore.getOrAddStock(this.symbol()).live();
    if (!isDelayed && !this.userState.isDelayedExchange(this.symbol()[0])) return '';
    const { PRICES_DELAYED, PRICES_DELAYED_BY } = this.texts;
    return delayTime > 0 ? PRICES_DELAYED_BY.replace('|MINUTES|', String(delayTime)) : PRICES_DELAYED;
  });
}
