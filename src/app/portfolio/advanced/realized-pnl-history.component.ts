import { Component, computed, inject, untracked } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { PositionPnLRecord } from '@protocol/trade/report-records';
import { TradeRequests } from '@protocol/trade/requests';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { NO_NUMBER, formatSigned } from '@app/core/formatting/number-text';
import { startOfDay } from '@app/core/formatting/date-difference';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { ChartPoint } from '@app/stores/trading/advanced-portfolio/chart-points';
import { PortfolioReports } from '@app/stores/trading/advanced-portfolio/portfolio-reports.service';
import { convertAmount, sumOf, toNumber } from '@app/stores/trading/money/amounts';
import { HoldingConversions } from '@app/stores/trading/portfolio/holding-conversions.service';
import { money, price, quantity, symbol } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { followReport } from '../analysis/follow-report';
import { LeftOutComponent } from '../shares/left-out.component';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';
import { PeriodFieldComponent } from './period-field.component';
import { calendarPeriods, chosenPeriod } from './periods';
import { ResultChartComponent } from './result-chart.component';
import { ShownInstrument, shownInstruments } from './shown-instruments';
import { UnrealizedPnlAttributionChartComponent } from './unrealized-pnl-attribution-chart.component';

type ResultRow = PositionPnLRecord & ShownInstrument;

/** What a period has brought: what was realised day by day, what stands open, and the part of each position. */
@Component({
  selector: 'app-realized-pnl-history',
  imports: [
    AnalysisCardComponent,
    GridComponent,
    LeftOutComponent,
    PeriodFieldComponent,
    ResultChartComponent,
    UnrealizedPnlAttributionChartComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './realized-pnl-history.component.html',
  styleUrl: './realized-pnl-history.component.scss',
})
export class RealizedPnlHistoryComponent extends AdvancedPortfolioWidgetBaseDirective {
  private readonly clock = inject(PageClock);
  private readonly conversions = inject(HoldingConversions);
  private readonly instrumentOf = shownInstruments(this.selectedCurrency);
  private readonly reports = inject(PortfolioReports);

  protected readonly period = chosenPeriod(calendarPeriods);
  /** Another currency needs no other report: amounts are converted. */
  private readonly wish = () => {
    const [startDate, endDate] = this.period.days();
    const currency = untracked(this.selectedCurrency);
    return { startDate, endDate, cashAccounts: this.selectedCashAcc(), currency };
  };
  protected readonly history = followReport(TradeRequests.PnLHistory, () => [this.wish()]);
  protected readonly positions = followReport(TradeRequests.PnLPositions, () => [this.wish()]);

  protected readonly points = computed(() => {
    const { realized } = this.portfolioDataStore.advancedPortfolioPnLHistoryData;
    const rate = this.conversions.rate(this.selectedCurrency(), this.reports.currencyOf(TradeRequests.PnLHistory));
    return realized.map(([time, value]): ChartPoint => [time, convertAmount(value, rate)]);
  });
  /** Of the days, which the answer tells in one currency alone. */
  protected readonly daysLeftOut = computed(() =>
    this.conversions.withoutRate([this.reports.currencyOf(TradeRequests.PnLHistory)], this.selectedCurrency()),
  );
  protected readonly figures = computed(() => {
    const rows = this.rows();
    const isKnown = this.positions.state() === 'there' || this.positions.state() === 'none';
    // As in the list below: the days of the chart are rounded each for itself
    return [
      { name: this.texts.REALIZED, amount: sumOf(rows.map(({ realizedPnL }) => toNumber(realizedPnL))) },
      { name: this.texts.UNREALIZED, amount: sumOf(rows.map(({ unRealizedPnL }) => toNumber(unRealizedPnL))) },
    ].map(({ name, amount }) => ({
      name,
      text: isKnown ? formatSigned(amount, this.decimals()) : NO_NUMBER,
      colour: isKnown ? conditionalClasses(amount, 'green-text', 'red-text', 'blue-text', this.decimals()) : '',
    }));
  });

  private readonly symbols = computed(() =>
    this.portfolioDataStore.positionsPnLData.map(({ exchange, symbol: code }): SymbolPair => [exchange, code]),
  );
  /** Live as long as the period goes on. */
  protected readonly rows = computed((): readonly ResultRow[] => {
    if (this.positions.state() !== 'there') return [];
    const hasEnded = this.period.span().toDate < startOfDay(new Date(this.clock.today()));
    return this.portfolioDataStore
      .updatePnLDataToLatest(this.selectedCurrency(), hasEnded)
      .map(row => ({ ...row, ...this.instrumentOf([row.exchange, row.symbol]) }));
  });
  protected readonly leftOut = computed(() =>
    this.portfolioDataStore.currenciesLeftOutOfReport('positions', this.selectedCurrency()),
  );
  protected readonly columns = computed((): readonly GridColumn<ResultRow>[] => {
    const decimals = this.decimals();
    const results = [
      money<ResultRow>('realizedPnL', 'REALIZED', { width: 95, aggFunc: 'sum', isColoured: true, decimals }),
      money<ResultRow>('unRealizedPnL', 'UNREALIZED', { width: 95, aggFunc: 'sum', isColoured: true, decimals }),
    ];
    const name = symbol<ResultRow>('name', 'SYMBOL', { width: 130, totalOf: () => this.texts.TOTAL });
    if (this.isMobileDevice) return [name, ...results];
    // Elsewhere these are quoted in the unit of their exchange.
    const inCurrency = (text: string) => ({ width: 110, headerName: `${text} (${this.selectedCurrency()})` });
    return [
      name,
      quantity('endQuantity', 'QUANTITY', { width: 100 }),
      price('avgCost', 'AVG_COST', inCurrency(this.texts.AVG_COST)),
      price('endPrice', 'MARKET_PRICE', inCurrency(this.texts.MARKET_PRICE)),
      money('endValue', 'MARKET_VALUE', { width: 120, aggFunc: 'sum', decimals }),
      ...results,
    ];
  });
  protected readonly rowKey = ({ exchange, symbol: code }: ResultRow) => `${exchange}~${code}`;

  constructor() {
    super();
    followSymbols(() => this.symbols());
  }
}
