/*
 * Turns the news sentiment of the followed profile into what a card shows: a tone word, the buzz,
 * two facts, and one or two bars. All of it derives from the one `record` signal, so a new answer
 * passes through `figures` into `state` without further calls. `state` asks only whether there are
 * figures, and `emptyText` words the case where there are none from the article counts of the same
 * record.
 */
import { Component, computed, inject } from '@angular/core';
import { isolate } from '@app/core/formatting/isolate';
import { formatNumber, percentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { LevelGaugeComponent } from '@app/widget-framework/charts/level-gauge.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followProfile } from '../profile/follow-profile';
import { hasFigures } from './sentiment-figures';

/** How the news speak of the company now, and how much there is of them. */
@Component({
  selector: 'app-us-news-sentiment-summary',
  imports: [AnalysisCardComponent, FactComponent, LevelGaugeComponent],
  templateUrl: './us-news-sentiment-summary.component.html',
  styleUrl: './us-news-sentiment-summary.component.scss',
})
export class UsNewsSentimentSummaryComponent {
  private readonly masterData = inject(PriceMasterDataStore);
  protected readonly texts = injectTexts();
  protected readonly profile = followProfile();
  private readonly record = computed(() => this.profile.item()?.newsSentiment);

  protected readonly figures = computed(() => {
    const record = this.record();
    // Undefined here makes the test in `state` false, so a record without figures counts as
    // nothing to show.
    if (!hasFigures(record)) return undefined;
    const { buzz, buzzArticleLastWeek, buzzWeeklyAverage, companyNewsScore, newsSentimentBulishPersent } = record;
    const { sectorAverageBulishPersent, sectorCode = '' } = record;
    const sectorName = this.masterData.getGicsL1Data(sectorCode)?.shortDesc ?? '';
    // Fractions become percentages for the width and the text alike: 0.62 gives a width of 62 and
    // the text of 62 percent.
    const bar = (name: string, fraction: number) => ({
      name,
      width: fraction * 100,
      text: percentText(fraction * 100),
    });
    // The sector bar depends on `undefined` alone, so an average of 0 still gets its bar. Without
    // a known sector name the bar bears just the word for a sector.
    return {
      companyNewsScore,
      tone: this.toneOf(companyNewsScore),
      buzz,
      amount: `${this.texts.BUZZ}: ${isolate(percentText(buzz * 100))}`,
      facts: [
        { name: this.texts.AVERAGE, text: formatNumber(buzzWeeklyAverage, -2) },
        { name: this.texts.LAST_WEEK_STORIES, text: String(buzzArticleLastWeek) },
      ],
      bars: [
        bar(this.texts.COMPANY, newsSentimentBulishPersent),
        ...(sectorAverageBulishPersent === undefined
          ? []
          : [
              bar(
                sectorName === '' ? this.texts.SECTOR : `${this.texts.SECTOR}: ${sectorName}`,
                sectorAverageBulishPersent,
              ),
            ]),
      ],
    };
  });
  protected readonly state = stateOfPart(this.profile, () => !!this.figures());
  protected readonly emptyText = computed(() => {
    const { oneMonthCount, threeMonthCount } = this.record() ?? {};
    const hasCounts = oneMonthCount !== undefined && threeMonthCount !== undefined;
    // Filled in even when the counts are missing, but the next line then drops the whole sentence,
    // so "undefined" never reaches the reader.
    const counts = this.texts.STORIES_IN_PAST_MONTHS.replace('|MONTH|', String(oneMonthCount));
    const storiesHistoryNote = hasCounts ? counts.replace('|QUARTER|', String(threeMonthCount)) : '';
    // Without the note the text would end in a space, which `trim` takes away.
    return `${this.texts.NO_NEWS_SENTIMENTS_AVAILABLE_NOW} ${storiesHistoryNote}`.trim();
  });

  private toneOf(score: number): string {
    const { NEGATIVE, NEUTRAL, POSITIVE } = this.texts;
    // Both limits belong to the middle: 0.39 is negative, 0.4 and 0.6 are neutral, 0.61 is
    // positive.
    if (score < 0.4) return NEGATIVE;
    return score > 0.6 ? POSITIVE : NEUTRAL;
  }
}
