/*
 * Feeds the sentiment chart from the followed profile for the days, the stock for names and
 * decimals, the news for headlines and the price store for candles. They meet in one computed
 * signal, from which both the chart options and the texts of the points are made, so the two
 * agree. The checkboxes set signals that switch price and amount of news on and off, and prices
 * aren't asked for until their box is ticked.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatCheckbox, MatCheckboxChange } from '@angular/material/checkbox';
import { isSameSymbol } from '@protocol/price/symbol-key';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { ChartComponent, ChartPoints } from '@app/widget-framework/charts/chart.component';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { followProfile } from '../profile/follow-profile';
import { companyStories } from './company-stories';
import { followDailyPrices } from './daily-prices';
import { SentimentChart, describeDay, sentimentChart, timeOf } from './sentiment-chart';

/** How the news have spoken of a company and of its sector; the price and the amount of news can be set beside it. */
@Component({
  selector: 'app-us-news-sentiment-chart',
  imports: [AnalysisCardComponent, ChartComponent, DataStateComponent, MatCheckbox],
  templateUrl: './us-news-sentiment-chart.component.html',
  styleUrl: './us-news-sentiment-chart.component.scss',
})
export class UsNewsSentimentChartComponent {
  private readonly masterData = inject(PriceMasterDataStore);
  protected readonly texts = injectTexts();
  protected readonly profile = followProfile();
  private readonly stock = followSymbol({ feeds: () => [] });
  protected readonly enablePriceChart = signal(false);
  protected readonly enableBuzzChart = signal(false);

  /**
   * Each run makes a new pair; the comparison keeps the old one while the symbol is the same, so
   * that prices and headlines don't start over. It has to stand above stories, whose initialiser
   * takes it.
   */
  private readonly symbol = computed(
    () => {
      const stock = this.stock();
      return stock && ([stock.exchangeCode, stock.symbolCode] as const);
    },
    { equal: isSameSymbol },
  );
  /**
   * Undefined while the box is off, which empties the candles and with them the price panel.
   * Ticking it again starts a new request.
   */
  protected readonly prices = followDailyPrices(computed(() => (this.enablePriceChart() ? this.symbol() : undefined)));
  private readonly stories = companyStories(this.symbol);
  private readonly days = computed(() => this.profile.item()?.newsSentimentHistory ?? []);
  protected readonly state = stateOfPart(this.profile, () => this.days().length > 0);
  protected readonly isFHDataAvailable = computed(() => !!this.profile.item()?.newsSentiment?.isFHDataAvailable);

  /** Of the company and of its sector. */
  protected readonly legend = computed(
    () => {
      // Reading live() can make this run often. Equal texts count as no change, so the chart isn't
      // rebuilt for them.
      const stock = this.stock()?.live();
      const sectorCode = this.profile.item()?.newsSentiment?.sectorCode ?? '';
      const sector = this.masterData.getGicsL1Data(sectorCode)?.shortDesc;
      // Without a name the trim removes the leading space and leaves the title of the score alone.
      const nameOf = (whose = '') => `${whose} ${this.texts.BULLISH_SCORE}`.trim();
      return [nameOf(stock && symbolName(stock)), nameOf(sector)];
    },
    { equal: (one, other) => one.join() === other.join() },
  );
  /**
   * Two places until the stock is known.
   */
  private readonly decimals = computed(() => this.stock()?.live().decimalPlaces ?? 2);
  private readonly shown = computed((): SentimentChart => {
    const days = this.days();
    const [company = '', sector = ''] = this.legend();
    // Candles before the first day of sentiment are left out, so the price starts no earlier than
    // the tone. With no days at all, Infinity leaves out every candle.
    const start = days[0] ? timeOf(days[0]) : Infinity;
    return {
      days,
      candles: this.prices.candles().filter(({ utcDateMills }) => utcDateMills >= start),
      hasBuzz: this.enableBuzzChart(),
      decimals: this.decimals(),
      stories: this.stories(),
      names: { company, sector, buzz: this.texts.BUZZ, price: this.texts.PRICE },
    };
  });
  protected readonly options = computed(() => sentimentChart(this.shown()));
  protected readonly points = computed((): ChartPoints => {
    const shown = this.shown();
    return {
      count: shown.days.length,
      // An index without a day gives an empty text.
      textOf: index => {
        const day = shown.days[index];
        return day ? describeDay(shown, timeOf(day)) : '';
      },
    };
  });

  protected onChangePriceChart({ checked }: MatCheckboxChange): void {
    this.enablePriceChart.set(checked);
  }

  protected onChangeBuzzChart({ checked }: MatCheckboxChange): void {
    this.enableBuzzChart.set(checked);
  }
}
