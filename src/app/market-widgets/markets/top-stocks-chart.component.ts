/*
 * Draws the bars of one ranking for one or more exchanges. The type picks an entry of
 * topStockTypes and, through isSignal, one of two sets of lists in the store, while codes says
 * whose stocks are wanted. Bars, state and titles are computed from these, so a new type or
 * exchange needs no further call. The lists are asked for when the bars are read, again each
 * minute, and on demand through askAgain.
 */
import { Component, computed, inject, input, model } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatTooltip } from '@angular/material/tooltip';
import { interval } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { WidgetTypes } from '@app/config/views/widget-types';
import { TopStockType } from '@app/constants/market-screens';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { AskedOnce } from '@app/stores/market-data/asked-once';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TopStockDataStore } from '@app/stores/market-data/top-stocks/top-stock-data-store';
import { TopStockItem } from '@app/stores/market-data/top-stocks/top-stock-lists';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { topStockTypes } from './rankings';
import { TopStockExchanges } from './top-stock-exchanges';

/** The best stocks by one measure, each with a bar as long as its value; with the choice of measure and exchange, or without. */
@Component({
  selector: 'app-top-stocks-chart',
  imports: [DataStateComponent, IconComponent, MatTooltip, SelectFieldComponent],
  templateUrl: './top-stocks-chart.component.html',
  styleUrl: './top-stocks-chart.component.scss',
})
export class TopStocksChartComponent {
  /**
   * Input and output in one: a choice set by the chart itself goes out as typeChange, while a
   * value bound by the parent isn't sent back.
   */
  readonly type = model(TopStockType.TopActiveByVolume);
  /** The customer chooses what is ranked, and where. */
  readonly multiTopStockMode = input(false);
  /** Whose stocks are ranked; with a choice of its own the chart knows itself. */
  readonly exchanges = input<readonly string[]>();

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly navigationService = inject(NavigationService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly store = inject(TopStockDataStore);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly views = inject(VIEW_LOADERS);
  protected readonly texts = injectTexts();

  protected readonly choice = new TopStockExchanges();
  /**
   * A list from the parent wins, even an empty one; the chart's own choice counts only when
   * exchanges is undefined.
   */
  private readonly codes = computed(() => this.exchanges() ?? this.choice.codes());
  protected readonly ranking = computed(() => topStockTypes.find(({ id }) => id === this.type()));
  /**
   * Rests on the order of the enum: signals must stand from DailyBullishSignals upwards and all
   * other types below it, or the wrong set of lists is asked.
   */
  protected readonly isSignal = computed(() => this.type() >= TopStockType.DailyBullishSignals);
  protected readonly allTopStockTypes = computed(() =>
    topStockTypes.map(({ id, lanKey }) => ({ value: id, viewValue: this.titleOf(id, this.texts[lanKey]) })),
  );
  protected readonly displayTitle = computed(
    () => this.allTopStockTypes().find(({ value }) => value === this.type())?.viewValue,
  );

  protected readonly state = computed(() => {
    const state = this.askedLists().stateOf(this.codes());
    // The answer may have come without this list, or with nobody in it; the state then says so in
    // place of an empty chart.
    return state === 'there' && !this.bars().length ? 'none' : state;
  });
  protected readonly bars = computed(() => {
    const ranking = this.ranking();
    if (!ranking) return [];
    const items = this.itemsOf(ranking.list).map(item => ({ item, value: Number(item.value) }));
    // Absolute values give losses their bars too: -4 and -2 have widths of 100 and 50. The maximum
    // of an empty list is -Infinity, but then there is no bar to divide by it.
    const largest = Math.max(...items.map(({ value }) => Math.abs(value)));
    const bars = items.map(({ item, value }) => ({
      item,
      value,
      text: ranking.write(value),
      width: (Math.abs(value) / largest) * 100,
    }));
    // The values 12 and 9 have widths of 100 and 75; ascending, the 9 comes first with its shorter
    // bar. The array is a new one, so sorting leaves the items of the store in their order.
    return ranking.isAscending ? bars.sort((one, other) => one.value - other.value) : bars;
  });

  constructor() {
    // The store asks again for what has grown old.
    const renewal = interval(TimeIntervals.OneMinute).pipe(takeUntilDestroyed());
    // Type and codes are read at each tick, so the renewal follows what is shown by then. Without
    // an argument takeUntilDestroyed works only where injection is possible, as here in the
    // constructor.
    renewal.subscribe(() => {
      this.askedLists().getPatiently(this.codes());
    });
  }

  protected askAgain(): void {
    this.askedLists().get(this.codes());
  }

  /** To its profile; as long as there is none, to its chart. */
  protected navigateToStockProfile({ exchangeCode, symbolCode }: TopStockItem): void {
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    this.symbolPopups.openView(
      WidgetTypes.StockProfile in this.views ? WidgetTypes.StockProfile : WidgetTypes.Chart,
      stock,
    );
  }

  protected loadTopStockView(): void {
    this.navigationService.navigateToRootView(WidgetTypes.MarketOverview, {
      navUrl: '/secure/market-overview/top-stocks',
    });
  }

  private askedLists(): AskedOnce<readonly string[], object> {
    return this.isSignal() ? this.store.signals : this.store.topStocks;
  }

  private itemsOf(list: string): readonly TopStockItem[] {
    const lists = this.askedLists();
    const codes = this.codes();
    lists.stateOf(codes);
    // The two sets hold different lists and are typed loosely as object, hence the cast. A list
    // that the answer lacks counts as empty.
    return (lists.getPatiently(codes) as Readonly<Record<string, readonly TopStockItem[]>>)[list] ?? [];
  }

  /** A turnover says in which currency it is counted. */
  private titleOf(type: TopStockType, title: string): string {
    const [code, ...others] = this.codes();
    // One code whose major currency is KWD adds "(KWD)" to the title. Several codes may mean
    // several currencies, so they leave it plain, as does an empty list.
    if (type !== TopStockType.TopActiveByTurnover || code === undefined || others.length) return title;
    const exchange = this.exchangeDataStore.getOrAddExchange(code).live();
    const currency = this.priceHelperService.getMajorCurrencyFromSymbolCurrency(exchange.currency);
    return currency ? `${title} (${currency})` : title;
  }
}
