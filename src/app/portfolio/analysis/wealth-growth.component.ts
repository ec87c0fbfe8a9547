/*
 * Asks for the customer's wealth in the chosen currency and lists its parts line by line. The
 * request is sent when the card comes into view and repeated on a timer; the figures aren't taken
 * from its answer here but read from the wealth store. Figures that are already held keep the card
 * filled while newer ones are on their way, unless they are in another currency than the chosen
 * one.
 */
import { Component, computed, inject, untracked } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserSettings } from '@app/config/user-settings';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { formatPriceValue, formatSigned, signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { shownAmounts } from '../shares/shown-amounts';

/** How the customer's wealth has come about since he began. */
@Component({
  selector: 'app-store-wealth-portfolio-wealth-growth',
  imports: [AnalysisCardComponent, FactComponent],
  template: `
    <app-analysis-card [title]="title()" [state]="state()" (retry)="load()">
      <ng-template>
        <dl class="facts">
          @for (line of lines(); track line.label) {
            <div [appFact]="texts[line.label]" [class]="line.colour">{{ line.text }}</div>
          }
        </dl>
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    dl {
      margin: 0;
    }
  `,
})
export class WealthGrowthComponent {
  private readonly amounts = shownAmounts();
  private readonly dateTexts = inject(DateTexts);
  private readonly wealth = inject(WealthPortfolioDataStore);
  protected readonly texts = injectTexts();
  private readonly inquiry = new LatestInquiry();

  /** Figures stay until newer ones have come. */
  protected readonly state = computed(() => {
    // With KWD held and KWD chosen the state is 'there', even if a later request is still running
    // or has failed. When USD is chosen, the state of the request shows until the store holds USD.
    const { currency, startingDate } = this.wealth;
    const isOther = currency !== '' && currency !== this.amounts.currency();
    return startingDate && !isOther ? 'there' : this.inquiry.state();
  });
  /**
   * The currency is that of the figures held, which can differ from the chosen one until the
   * answer has come.
   */
  protected readonly title = computed(() => `${this.texts.WEALTH_GROWTH} (${this.wealth.currency})`);
  /**
   * Deposits and withdrawals that are null have no line, whereas 0 has one.
   */
  protected readonly lines = computed(() => {
    const { startingDate, initialCashBal, deposits, withdrawals, cashDividends, capitalGain, totalGain } = this.wealth;
    const { annualGrowth, currentWealth } = this.wealth;
    const since = this.dateTexts.formatDate(startingDate, UserSettings.dateTime.defaultDateFormat, 0);
    return [
      { label: 'WEALTH_SINCE', text: since, colour: '' },
      this.amount('INITIAL_CASH', initialCashBal),
      ...(deposits === null ? [] : [this.amount('DEPOSITS', deposits)]),
      ...(withdrawals === null ? [] : [this.amount('WITHDRAWALS', withdrawals)]),
      this.amount('CAPITAL_GAIN', capitalGain, true),
      this.amount('DIVIDENDS', cashDividends),
      this.amount('TOTAL_GAIN', totalGain, true),
      gain('ANNUAL_GROWTH', signedPercentText(annualGrowth)),
      this.amount('CURRENT_WEALTH', currentWealth), // of the same moment as the lines above, which add up to it
    ] satisfies readonly Line[];
  });

  constructor() {
    whileInView(release => {
      // The value is thrown away: it is read here, outside untracked, so that a change of the
      // currency starts this anew.
      this.amounts.currency();
      // What load reads must not become a dependency of its own.
      untracked(() => {
        this.load();
      });
      const timer = setInterval(() => {
        this.load();
      }, TimeIntervals.ThirtySeconds);
      // Without this the old timer would go on asking beside the next one.
      release(() => {
        clearInterval(timer);
      });
    });
  }

  protected load(): void {
    void this.inquiry.ask(TradeRequests.WealthPortfolioWealthManagement, { currency: this.amounts.currency() });
  }

  /**
   * A gain is written with its sign and gets a colour; other amounts get neither.
   */
  private amount(label: TranslationKey, value: number, isGain = false): Line {
    const decimals = this.amounts.decimals();
    return isGain
      ? gain(label, formatSigned(value, decimals))
      : { label, text: formatPriceValue(value, decimals), colour: '' };
  }
}

interface Line {
  /**
   * The template tracks lines by it, so no two lines may share one.
   */
  readonly label: TranslationKey;
  readonly text: string;
  readonly colour: string;
}

/**
 * It stands outside the class and takes a finished text, since the annual growth is a percentage
 * and the other gains are amounts.
 */
function gain(label: TranslationKey, text: string): Line {
  return { label, text, colour: conditionalClasses(text, 'green-text', 'red-text') };
}
