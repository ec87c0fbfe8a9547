/*
 * Shows market value, shares, average volume, the change over a year and price to earnings as a
 * list of facts. The followed record holds them in one block: its presence decides the state of
 * the card, and a computed signal formats its numbers into rows. Missing numbers go to the
 * formatters as NaN, so that they are not taken for 0.
 */
import { Component, computed } from '@angular/core';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { formatNumber, signedPercentText, withUnit } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followFundamentals } from '../profile/follow-profile';

/** The size of the company, and how its share has done. */
@Component({
  selector: 'app-fd-key-statistics',
  imports: [AnalysisCardComponent, FactComponent],
  template: `
    <app-analysis-card [title]="texts.KEY_STATISTICS" [state]="state()" (retry)="company.retry()">
      <ng-template>
        <dl class="facts">
          @for (fact of facts(); track fact.name) {
            <div [appFact]="fact.name" [class]="fact.colour">{{ fact.text }}</div>
          }
        </dl>
      </ng-template>
    </app-analysis-card>
  `,
})
export class KeyStatisticsComponent {
  protected readonly texts = injectTexts();
  protected readonly company = followFundamentals();
  private readonly statistics = computed(() => this.company.item()?.keyStatData);
  protected readonly state = stateOfPart(this.company, () => !!this.statistics());
  protected readonly facts = computed(() => {
    // The default covers undefined but not null, which is why the change over a year is checked
    // again with ?? where it is used.
    const { avgMarketCap, percentageChange1Year = NaN, volume20Days, share, FFPERatio } = this.statistics() ?? {};
    const { currency = '' } = this.company.item() ?? {};
    const number = (value: number | null | undefined, decimals: number) => formatNumber(value ?? NaN, decimals);
    const colour = conditionalClasses(percentageChange1Year ?? 0, 'green-text', 'red-text');
    // A price to earnings ratio means something above 0 alone: 12.5 is formatted with two
    // decimals, while -3, 0 and a missing one read NM.
    const ratio = FFPERatio && FFPERatio > 0 ? number(FFPERatio, 2) : this.texts.NM;
    // The change over a year alone carries a colour; in the other rows it is undefined and the
    // class binding adds nothing. The names identify the rows for the template and must differ.
    return [
      { name: this.texts.MARKET_VALUE_MILLIONS, text: withUnit(number(avgMarketCap, 1), currency) },
      { name: this.texts.SHARES_IN_MILLIONS, text: number(share, 1) },
      { name: this.texts.AVERAGE_VOLUME_20D, text: number(volume20Days, 1) },
      { name: this.texts.PER_CHG_1Y, text: signedPercentText(percentageChange1Year ?? NaN), colour },
      { name: this.texts.PRICE_TO_EARNINGS, text: ratio },
    ];
  });
}
