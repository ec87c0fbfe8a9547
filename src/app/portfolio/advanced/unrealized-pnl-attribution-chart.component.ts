/*
 * Shows the attribution of the unrealized result in a card, with the time of its last change. The
 * constructor has the store calculate for the selected cash account and currency; the entries are
 * then read back from the store by the template. The same entries drive the time shown below them,
 * so calculation and display meet in the store alone.
 */
import { Component, computed, inject, input, output, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { CLOCK } from '@app/core/platform/browser';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AttributionCardComponent } from '../analysis/attribution-card.component';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';

/** Which positions the open result of the chosen cash account comes from. */
@Component({
  selector: 'app-unrealized-pnl-attribution-chart',
  imports: [AttributionCardComponent, MatButton],
  template: `
    <app-attribution-card
      [title]="isPnL() ? texts.CURRENT_UNREALIZED_PNL_ATTRIBUTION : texts.P_L_ATTRIBUTION"
      [entries]="portfolioDataStore.advPortfolioAttributionArray"
      [currency]="selectedCurrency()"
      [decimals]="decimals()"
      [leftOut]="leftOut()"
    >
      @if (!isPnL()) {
        <button cardTool matButton type="button" (click)="linkClicked.emit()">
          {{ texts.PROF_AND_LOSS_ANALYSIS }}
        </button>
      }
      <span class="muted font-small">
        {{ texts.LAST_UPDATE }}: <span class="num">{{ updatedTime() }}</span>
      </span>
    </app-attribution-card>
  `,
  styles: ':host { display: flex; flex-direction: column; }',
})
export class UnrealizedPnlAttributionChartComponent extends AdvancedPortfolioWidgetBaseDirective {
  /** It stands among the results themselves: elsewhere it leads there. */
  readonly isPnL = input(false);
  readonly linkClicked = output();

  /**
   * Handed to the card for the currencies that the store reports as left out of this selection.
   */
  protected readonly leftOut = computed(() =>
    this.portfolioDataStore.currenciesLeftOutOf(this.selectedCashAcc(), this.selectedCurrency()),
  );
  private readonly clock = inject(CLOCK);
  private readonly dateTexts = inject(DateTexts);
  private readonly pageClock = inject(PageClock);
  /** When a price or a holding has changed it last. */
  protected readonly updatedTime = computed(() => {
    // Read for the dependency alone: the value is dropped, but a new list makes the time be taken
    // afresh.
    void this.portfolioDataStore.advPortfolioAttributionArray;
    // The time is first written as plain digits, the form handed to the page clock, which writes
    // it for its exchange.
    const time = this.dateTexts.convertMillisecondsToDate(this.clock.now(), 'YYYYMMDDHHmmss');
    return this.pageClock.writeTime(time, this.pageClock.exchangeCode);
  });

  constructor() {
    super();
    whileInView(() => {
      // Both signals are read outside untracked, so that another account or currency starts a new
      // calculation.
      const selection = { cashAccount: this.selectedCashAcc(), currency: this.selectedCurrency() };
      // Whatever signals the store reads while calculating must not become dependencies here, or
      // their changes would start the calculation again.
      untracked(() => {
        this.portfolioDataStore.calculateAdvancedAttribution(selection);
      });
    });
  }
}
