/*
 * Draws how an owner's wealth divides into its parts, as a ring or as bars. The inputs name the
 * portfolio and the currency; from them one computed list of parts is made, and both drawings
 * derive their entries from that list. It keeps no state of its own, so a change of an input or of
 * the valuation is enough to redraw it.
 */
import { Component, computed, inject, input } from '@angular/core';
import { shortAmount } from '@app/core/formatting/long-scale';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { isAll } from '@app/stores/trading/accounts/valuation';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { SharesComponent } from '@app/widget-framework/charts/shares.component';
import { DisplayMode } from '../shares/display-mode';
import { shareText, wealthParts } from './account-figures';

/** What the customer owns, or a portfolio of his: how much of it is cash, holdings and managed products. */
@Component({
  selector: 'app-wealth-shares',
  imports: [SharesComponent],
  template: `
    @if (hasBars()) {
      @for (bar of bars(); track bar.label) {
        <p>
          {{ texts[bar.label] }}: <bdi>{{ bar.text }}</bdi>
        </p>
        <div class="bar"><i [style.width.%]="bar.share"></i></div>
      }
    } @else {
      <app-shares [shares]="shares()" [name]="texts.ACCOUNT_SUMMARY" />
    }
  `,
  styles: `
    app-shares {
      height: 100%;
    }
    p {
      margin: 0;
    }
    .bar {
      height: 6px;
      margin-block: var(--sp-half) var(--sp-2);
      border-radius: var(--r-1);
      background: var(--surface-2);
    }
    i {
      display: block;
      height: 100%;
      border-radius: var(--r-1);
      background: var(--accent);
    }
  `,
})
export class WealthSharesComponent {
  /** Or "ALL". */
  readonly portfolio = input.required<string>();
  readonly currency = input.required<string>();
  readonly decimals = input.required<number>();
  /**
   * Matters for the ring; the bars show percentages whatever the mode.
   */
  readonly mode = input.required<DisplayMode>();
  /** In place of the ring, where it has no room. */
  readonly hasBars = input(false);

  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly texts = injectTexts();

  private readonly parts = computed(() => {
    const [portfolio, currency] = [this.portfolio(), this.currency()];
    if (isAll(portfolio)) {
      // For the total, owning a managed portfolio is enough to list that part, even while it is
      // worth 0.
      const hasManagedProducts = this.userEntity.wealthPortfolioDropDownList.length > 0;
      return wealthParts(this.accountSummaryDataStore.getTotalValuation(currency), hasManagedProducts);
    }
    const valuation = this.accountSummaryDataStore.getSelectedPortfolioValuation(portfolio, currency);
    // A single portfolio lists the managed part when its value is not 0. An unknown value, NaN,
    // also differs from 0 and therefore keeps the part.
    return wealthParts(valuation, valuation.wealth !== 0);
  });
  /**
   * Debts stay in this list with their negative value; the bars leave them out.
   */
  protected readonly shares = computed(() =>
    this.parts().map(part => ({
      label: this.texts[part.label],
      value: part.value,
      text: this.mode() === DisplayMode.ByPercentage ? shareText(part) : shortAmount(part.value, this.decimals()),
    })),
  );
  protected readonly bars = computed(() => {
    const [cash, ...others] = this.parts();
    // Cash, the first part, moves to the end. Shares of 60, 30 and 10 for cash, holdings and
    // blocked margin appear as 30, 10, 60. A bar needs a width above zero, so debts, empty parts
    // and NaN are dropped: of -25, 100 and 0 the 100 remains.
    const shown = [...others, ...(cash ? [cash] : [])].filter(({ share }) => share > 0);
    return shown.map(part => ({ ...part, text: shareText(part) }));
  });
}
