import { Component, computed, inject, untracked } from '@angular/core';
import { TradeReportFilterKind } from '@protocol/codes/reports';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TradeRequests } from '@protocol/trade/requests';
import { PortfolioAnalysisOption } from '@app/constants/portfolio';
import { generateKey } from '@app/core/formatting/keys';
import { daysBetween } from '@app/core/formatting/date-difference';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { NO_NUMBER, formatNumber, formatSigned, percentText } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { sumOf } from '@app/stores/trading/money/amounts';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { date, money, price, quantity, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followReport } from '../analysis/follow-report';
import { LeftOutComponent } from '../shares/left-out.component';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';
import { closingOrders } from './closing-orders';
import { PeriodFieldComponent } from './period-field.component';
import { calendarPeriods, chosenPeriod } from './periods';
import { ResultChartComponent } from './result-chart.component';
import { shownInstruments } from './shown-instruments';
import { ShownTrade, fieldOf, tradeFilters, tradedValues, withTitles } from './trade-filters';
import { TradeChoices } from './trade-choices';
import { tradePoints, tradeStatistics } from './trade-statistics';

const Option = PortfolioAnalysisOption;

const contents: readonly (readonly [PortfolioAnalysisOption, TranslationKey])[] = [
  [Option.ChartPNL, 'P_N_L'],
  [Option.ChartTradeCount, 'NUMBER_OF_TRADES'],
];
const frequencies: readonly (readonly [PortfolioAnalysisOption, TranslationKey])[] = [
  [Option.FreqDaily, 'BY_DAY'],
  [Option.FreqWeekly, 'BY_WEEK'],
  [Option.FreqMonthly, 'BY_MONTH'],
  [Option.FreqAccumilated, 'ADDED_UP'],
];

/** The trades of a period: how they went, when, and each for itself. */
@Component({
  selector: 'app-adv-portfolio-trade-chart',
  imports: [
    DataStateComponent,
    GridComponent,
    LeftOutComponent,
    PeriodFieldComponent,
    ResultChartComponent,
    SelectFieldComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './trade-chart.component.html',
  styleUrl: './trade-chart.component.scss',
})
export class AdvPortfolioTradeChartComponent extends AdvancedPortfolioWidgetBaseDirective {
  private readonly instrumentOf = shownInstruments(this.selectedCurrency);
  private readonly priceHelper = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);

  protected readonly period = chosenPeriod(calendarPeriods);
  protected readonly choices = inject(TradeChoices);
  protected readonly filters = tradeFilters.map(({ value, label }) => ({ value, viewValue: this.texts[label] }));
  protected readonly contents = this.optionsOf(contents);
  protected readonly frequencies = this.optionsOf(frequencies);

  private readonly closingOrders = closingOrders(this.period.span);
  /** All trades of the period: filters and another currency need no other report. */
  private readonly wish = () => {
    const [startDate, endDate] = this.period.days();
    const currency = untracked(this.selectedCurrency);
    return {
      startDate,
      endDate,
      cashAccounts: this.selectedCashAcc(),
      currency,
      filterKind: TradeReportFilterKind.All,
      filterText: '',
    };
  };
  protected readonly report = followReport(TradeRequests.AdvancedPortfolioTradeData, () => [this.wish()]);
  private readonly times = followReport(TradeRequests.AdvancedPortfolioTradeChartData, () => [
    { ...this.wish(), ...this.measuredTrades() },
  ]);

  private readonly symbols = computed(() =>
    this.portfolioDataStore.advancedPortfolioTradeData.map(({ exchange, symbol }): SymbolPair => [exchange, symbol]),
  );
  private readonly allTrades = computed((): readonly ShownTrade[] => {
    if (this.report.state() !== 'there') return [];
    const trades = this.portfolioDataStore.getAdvPortfolioTradeData(this.selectedCurrency()).map(trade => ({
      ...trade,
      ...this.instrumentOf([trade.exchange, trade.symbol]),
      isClosed:
        trade.realizedPL !== 0 ||
        !!this.closingOrders()?.has(generateKey(trade.exchange, trade.symbol, trade.orderNumber)),
    }));
    return withTitles(trades);
  });
  protected readonly leftOut = computed(() =>
    this.portfolioDataStore.currenciesLeftOutOfReport('trades', this.selectedCurrency()),
  );
  protected readonly secondaryFilterData = computed(() => {
    const field = fieldOf(this.choices.selectedFilter());
    return tradedValues(this.allTrades(), field).map(value => ({ value, viewValue: this.nameOf(field, value) }));
  });
  protected readonly selectedSecondaryFilter = computed(() => {
    const [first] = this.secondaryFilterData();
    const isThere = this.secondaryFilterData().some(({ value }) => value === this.choices.chosenValue());
    return isThere ? this.choices.chosenValue() : first?.value;
  });
  protected readonly rowData = computed(() => {
    const field = fieldOf(this.choices.selectedFilter());
    return this.allTrades().filter(trade => !field || trade[field] === this.selectedSecondaryFilter());
  });
  /** Those of which the back end knows how long they were held; it measures no sector and no class of its own. */
  private readonly measuredTrades = computed(() => {
    const { All, Exchange, Symbol: OfSymbol } = TradeReportFilterKind;
    const filter = this.choices.selectedFilter();
    if (filter === Option.FilterAll) return { filterKind: All, filterText: '' };
    const [trade] = this.rowData();
    if (trade && filter === Option.FilterExg) return { filterKind: Exchange, filterText: trade.exchange };
    return trade && filter === Option.FilterSymbol ? { filterKind: OfSymbol, filterText: trade.symbol } : undefined;
  });

  protected readonly statistics = computed(() => {
    const { fromDate, toDate } = this.period.span();
    const figures = tradeStatistics(this.rowData(), daysBetween(fromDate, toDate) + 1);
    const amount = (value: number) => ({
      value: formatSigned(value, this.decimals()),
      look: `num ${conditionalClasses(value, 'green-text', 'red-text', 'blue-text', this.decimals())}`,
    });
    const unknown = { value: NO_NUMBER, look: '' };
    const count = (value: number, decimals = 0) => ({ value: formatNumber(value, decimals), look: 'num' });
    // Some may have closed a position without gain or loss.
    const closed = (value: number, decimals = 0) => (this.closingOrders() ? count(value, decimals) : unknown);
    const { CLOSED_TRADES, WON_TRADES, LOST_TRADES, HIT_RATE } = this.texts;
    const { GROSS_PROFIT, GROSS_LOSS, NET_PROFIT, PROFIT_FACTOR, TRADES_A_WEEK } = this.texts;
    return [
      { feildName: CLOSED_TRADES, ...closed(figures.totalTradeCount) },
      { feildName: WON_TRADES, ...count(figures.winTradeCount) },
      { feildName: LOST_TRADES, ...count(figures.lossTradeCount) },
      { feildName: HIT_RATE, value: percentText(figures.hitRate), look: 'num' },
      { feildName: GROSS_PROFIT, ...amount(figures.grossProfit) },
      { feildName: GROSS_LOSS, ...amount(figures.grossLoss) },
      { feildName: `${NET_PROFIT} (${this.selectedCurrency()})`, ...amount(figures.netProfit) },
      { feildName: PROFIT_FACTOR, ...(figures.grossLoss < 0 ? count(figures.profitFactor, 2) : unknown) },
      { feildName: TRADES_A_WEEK, ...closed(figures.weeklyTradeRate, 2) },
      ...this.averageTimes(),
    ];
  });
  protected readonly points = computed(() =>
    tradePoints(this.rowData(), this.choices.selectedChart(), this.choices.selectedFrequency()),
  );
  protected readonly chartDecimals = computed(() =>
    this.choices.selectedChart() === Option.ChartPNL ? this.decimals() : 0,
  );

  protected readonly columns = computed((): readonly GridColumn<ShownTrade>[] => {
    const decimals = this.decimals();
    // Two contracts would read the same on a tablet; a phone slides.
    const fromWidth = (fitsFrom: number) => (this.isMobileDevice ? {} : { fitsFrom });
    return [
      { field: 'title', rowGroup: true },
      date('dateTime', 'DATE', { width: 100 }),
      quantity('quantity', 'QUANTITY', { width: 90, totalOf: heldAfterwards }),
      price('tPrice', 'PRICE', { width: 90 }),
      price('cPrice', 'MARKET_PRICE', { width: 100, ...fromWidth(860) }),
      money('proceeds', 'PROCEEDS', { width: 110, aggFunc: 'sum', decimals }),
      money('commFee', 'COMMISSION', { width: 100, aggFunc: 'sum', decimals }),
      money('realizedPL', 'REALIZED', { width: 110, aggFunc: 'sum', isColoured: true, decimals }),
      money('mtmPL', 'SINCE_THE_TRADE', { width: 110, aggFunc: 'sum', isColoured: true, decimals }),
      text('isClosed', 'POSITION_CLOSED', {
        width: 90,
        ...fromWidth(960),
        valueFormatter: ({ data }) => (data?.isClosed ? this.texts.YES : ''),
      }),
    ];
  });
  protected readonly groupColumn: GridColumn<ShownTrade> = {
    lanKey: 'SYMBOL',
    field: 'title',
    cellClass: 'strong has-two-lines',
    width: 170,
    minWidth: this.isMobileDevice ? 100 : 170,
    staysInView: true,
  };

  constructor() {
    super();
    followSymbols(() => this.symbols());
  }

  protected onFilterChange(filter: PortfolioAnalysisOption): void {
    this.choices.selectedFilter.set(filter);
    this.choices.chosenValue.set(undefined);
  }

  protected onSecondaryFilterParamsChange(value: string): void {
    this.choices.chosenValue.set(value);
  }

  private averageTimes() {
    const isKnown = this.times.state() === 'there' && !!this.measuredTrades();
    const figures = isKnown ? this.portfolioDataStore.advancedPortfolioTradeChartData : undefined;
    const { HELD_ON_AVERAGE, HELD_WON, HELD_LOST } = this.texts;
    return [
      { feildName: HELD_ON_AVERAGE, value: figures?.avgTradeTime ?? NO_NUMBER, look: '' },
      { feildName: HELD_WON, value: figures?.avgWinTradeTime ?? NO_NUMBER, look: '' },
      { feildName: HELD_LOST, value: figures?.avgLossTradeTime ?? NO_NUMBER, look: '' },
    ];
  }

  private nameOf(field: ReturnType<typeof fieldOf>, value: string): string {
    switch (field) {
      case 'exchange':
        return this.priceHelper.getDisplayExchangeCode(value);
      case 'sector':
        return this.sectorName(value);
      default:
        return value === NO_NUMBER ? this.texts.OTHERS : value;
    }
  }

  private sectorName(code: string): string {
    const sector = this.priceMasterDataStore.getGicsL1List().find(({ section }) => section === code);
    return sector?.shortDesc ?? this.texts.OTHERS;
  }

  private optionsOf(options: readonly (readonly [PortfolioAnalysisOption, TranslationKey])[]) {
    return options.map(([value, label]) => ({ value, viewValue: this.texts[label] }));
  }
}

/** Quantities of different instruments have no sum. */
function heldAfterwards(trades: readonly ShownTrade[]): number | undefined {
  const isOne = trades.every(({ title }) => title === trades[0]?.title);
  return isOne ? sumOf(trades.map(trade => Number(trade.quantity))) : undefined;
}
