/*
 * Shows a score on a gauge and a table of the indicators behind it, both from the technical data
 * of the profile. The score and the list of indicators are derived separately and either may be
 * missing; the count of votes needs both. The card shows its content as soon as one of them is
 * there.
 */
import { Component, computed, inject } from '@angular/core';
import { TrendStrength } from '@protocol/codes/research';
import { formatNumber } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { LevelGaugeComponent } from '@app/widget-framework/charts/level-gauge.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followProfile } from '../profile/follow-profile';

/**
 * The keys are the actions that an indicator can have. The template uses the same words to look up
 * the text on the chip.
 */
const chips = { BUY: 'chip--up', SELL: 'chip--down', NEUTRAL: 'chip--unchanged' } as const;
/**
 * The score below relies on these values being numbers that rise evenly from StrongBearish to
 * StrongBullish.
 */
const { StrongBearish, Bearish, Neutral, Bullish, StrongBullish } = TrendStrength;
/** The indicators that have made the score. */
const sides = {
  [StrongBearish]: 'SELL',
  [Bearish]: 'SELL',
  [Neutral]: 'NEUTRAL',
  [Bullish]: 'BUY',
  [StrongBullish]: 'BUY',
} as const;

/** What the usual indicators say of a share, on the whole and one by one. */
@Component({
  selector: 'app-us-trading-indicators',
  imports: [AnalysisCardComponent, LevelGaugeComponent],
  template: `
    <app-analysis-card
      [title]="texts.TRADING_INDICATORS"
      [explanation]="texts.TRADING_INDICATORS_TOOLTIP"
      [state]="state()"
      (retry)="profile.retry()"
    >
      <ng-template>
        @if (score(); as view) {
          <app-level-gauge [value]="view.place" [label]="view.statement" [ends]="[texts.BEARISH, texts.BULLISH]" />
          <p class="statement" [class]="'consensus-color-' + view.rank">{{ view.statement }}</p>
          <p class="muted">{{ view.votes }}</p>
        }
        <table class="grid">
          <thead>
            <tr>
              <th scope="col">{{ texts.INDICATOR }}</th>
              <th scope="col" class="n value">{{ texts.VALUE }}</th>
              <th scope="col" class="action"></th>
            </tr>
          </thead>
          <tbody>
            @for (row of rowData(); track row.name) {
              <tr>
                <td [title]="row.name">{{ row.name }}</td>
                <td class="n num">{{ row.value }}</td>
                <td>
                  <span class="chip" [class]="row.chip">{{ texts[row.action] }}</span>
                </td>
              </tr>
            }
          </tbody>
        </table>
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    p {
      margin: 0 0 var(--sp-2);
      text-align: center;
    }
    .statement {
      font-size: var(--fs-control);
      font-weight: var(--fw-strong);
    }
    .value {
      width: 64px;
    }
    .action {
      width: 72px;
    }
  `,
})
export class UsTradingIndicatorsComponent {
  private readonly masterData = inject(PriceMasterDataStore);
  protected readonly texts = injectTexts();
  protected readonly profile = followProfile();
  /**
   * Undefined until the profile has come or where it has no such data; the readers below then fall
   * back to empty lists.
   */
  private readonly view = computed(() => this.profile.item()?.technicalIndicatorData);

  private readonly indicators = computed(() => this.view()?.indicators ?? []);
  /**
   * An indicator that the master data has no name for is shown under the name from the answer.
   */
  protected readonly rowData = computed(() =>
    this.indicators().map(({ name, value, action }) => ({
      name: this.masterData.getIndicatorName(name) ?? name,
      value: formatNumber(value, 2),
      action,
      chip: chips[action],
    })),
  );
  /**
   * Only the first entry of the score is used. Without one this is undefined, and the template
   * leaves out gauge, statement and votes but keeps the table.
   */
  protected readonly score = computed(() => {
    const [entry] = this.view()?.score ?? [];
    if (!entry) return undefined;
    // Five scores fall on three actions, so a strong score counts the same indicators as the plain
    // one of its side.
    const side = sides[entry.score];
    // With 7 indicators on BUY, 3 on SELL and 2 on NEUTRAL, a score of Bullish or StrongBullish
    // gives 7, which takes the place of |SUM| in the text.
    const count = this.indicators().filter(({ action }) => action === side).length;
    // Steps up from the lowest score. With values one apart, Neutral is 2 steps up: rank 3, which
    // picks the colour class, and place 2 / 4 = 0.5, the middle of the gauge. The ends give ranks
    // 1 and 5 and places 0 and 1.
    const steps = entry.score - StrongBearish;
    return {
      statement: entry.scoreStatement,
      rank: steps + 1,
      place: steps / (StrongBullish - StrongBearish),
      votes: this.texts.TECHNICAL_SUB_TITLE.replace('|SUM|', String(count)),
    };
  });
  /**
   * Either part is enough to have something to show, so a missing score doesn't hide the table.
   */
  protected readonly state = stateOfPart(this.profile, () => !!this.score() || this.rowData().length > 0);
}
