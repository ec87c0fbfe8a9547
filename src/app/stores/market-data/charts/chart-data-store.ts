import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, Observable, ReplaySubject, Subject, filter, take } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { ChartPeriod } from '@protocol/codes/market-data';
import { isFailedStatus } from '@protocol/price/answer';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolKey, SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { chartIQDurations, tradingViewResolutions } from '@app/config/chart-resolutions';
import { TimeIntervals } from '@app/config/time-intervals';
import { ChartTimeWindowMode } from '@app/constants/charts';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { readDate } from '@app/core/formatting/date-pattern';
import { generateKey } from '@app/core/formatting/keys';
import { LoggerService } from '@app/core/logging/logger.service';
import { CLOCK } from '@app/core/platform/browser';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceParameters } from '@app/core/price/price-parameters';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { CorporateActionEntity } from '../corporate-actions/corporate-action-entity';
import { CorporateActionsDataStore } from '../corporate-actions/corporate-actions-data-store';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { StockEntity } from '../quotes/stock-entity';
import { addTrade, momentOfTrade } from './add-trade';
import { Candle, CandleDates, ReceivedPoint, toCandles } from './candle';
import { ChartDataType, chartDataTypes } from './chart-data-type';
import { ChartSeries, HistorySeries, missingCandles } from './chart-series';
import { historyWindows, readWindowToken } from './history-windows';
import { calculateLastCandles, calculateLastPoint } from './latest-candles';
import { SeriesShelf } from './series-shelf';
import { TradingStrategyResult, failedStrategy, noStrategyResult, readStrategyResult } from './trading-strategy';

const CATEGORY = 'ChartDataStore';
const ROWS_OF_SMALL_CHARTS = 280;
const ADJUSTED = 'A';
const UNADJUSTED = 'L';
const { MilliSecondPerDay, OneMinute, SecondPerYear } = TimeIntervals;
const chartFields = ['date', 'openPrice', 'highPrice', 'lowPrice', 'closePrice', 'volume'];
const historyFrequencies: ReadonlySet<string> = new Set([
  ChartPeriod.OneDay,
  ChartPeriod.OneWeek,
  ChartPeriod.OneMonth,
]);

/** Makes candles of what the services tell of past days and of today. Each chart gets the series that it asked for. */
@Injectable({ providedIn: 'root' })
export class ChartDataStore {
  readonly chartPeriodicities = tradingViewResolutions;
  readonly chartPeriods = chartIQDurations;
  readonly chartSpan = Object.keys(chartIQDurations)[0];
  /** Milliseconds. */
  readonly frequencyToMillsMapping: Record<string, number | undefined> = {};
  readonly tradingStrategiesDataUpdated$ = new BehaviorSubject<TradingStrategyResult>(noStrategyResult);

  private readonly clock = inject(CLOCK);
  private readonly corporateActionsStore = inject(CorporateActionsDataStore);
  private readonly dateTexts = inject(DateTexts);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly loggerService = inject(LoggerService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceService = inject(PriceService);

  private readonly series = new SeriesShelf();
  private readonly _$corporateActionData = new Map<SymbolKey, Subject<CorporateActionEntity>>();
  private numberOfRequests = 0;

  constructor() {
    this.setFrequencyToMillsMapping();
    const handlers = inject(PriceAnswerHandlers);
    handlers.registerPriceHandler(PriceMessageTypes.ChartHistoryData, answer => {
      this.updateHistoryChart(answer);
    });
    handlers.registerPriceHandler(PriceMessageTypes.ChartIntradayData, answer => {
      this.updateIntradayChartWebApi(answer);
    });
    handlers.registerCommonDataHandler(CommonDataRequestKind.TradingStrategies, answer => {
      this.updateTradingStrategyData(answer);
    });
    inject(SessionEndService).onEnd(() => {
      this.forgetAll();
    });
  }

  /** The candles of a span up to now; those of days, weeks and months are always the days of the last year. */
  getChartData(
    exgSym: SymbolPair,
    period: string,
    frequency: string,
    mode: ChartTimeWindowMode,
    fields?: readonly string[],
    extraParameters?: PriceParameters,
  ): Observable<readonly Candle[]> {
    if (historyFrequencies.has(frequency)) {
      const now = Math.floor(this.clock.now() / 1000);
      return this.getHistoryData(exgSym, ROWS_OF_SMALL_CHARTS, now - SecondPerYear, now, false);
    }
    const key = generateKey(exgSym, frequency, period);
    const requiredFields = fields?.length ? fields : chartFields;
    const parameters = { ...extraParameters, period, frequency, mode: String(mode), requiredFields };
    const variant = JSON.stringify(parameters);
    const series = this.series.find(key, variant) ?? new ChartSeries(key, variant);
    const id = this.nextId();
    this.series.put(id, series);
    this.sendIntradayChartRequestWebApi(exgSym, `${key}|${id}`, parameters);
    return series.candles$;
  }

  /** The last days before an end, back to a start when there are more than one request can bring. Times in seconds. */
  getHistoryData(
    exgSym: SymbolPair,
    rows: number,
    from: number,
    to: number,
    isAdjusted: boolean,
  ): Observable<readonly Candle[]> {
    const [exg, sym] = exgSym;
    const dayOf = (time: number) => this.dateTexts.getStringDate(time * 1000, 'YYYYMMDD');
    const reachesToday = dayOf(to) >= dayOf(this.clock.now() / 1000);
    const series = new HistorySeries(symbolKey(...exgSym), reachesToday);
    const id = this.nextId();
    this.series.put(id, series);
    for (const window of historyWindows(rows, from, to)) {
      const parameters = {
        chartDataType: ChartDataType.ChartHistoryData,
        exg,
        sym,
        requiredFields: chartFields,
        sortField: 'TRANSACTION_DATE',
        prm: isAdjusted ? ADJUSTED : UNADJUSTED,
        startDate: window.start === undefined ? undefined : dayOf(window.start),
        endDate: dayOf(window.end),
        rows: window.rows,
        token: `${window.token}|${id}`,
      };
      this.send(parameters, PriceMessageTypes.ChartHistoryData);
    }
    return series.candles$;
  }

  /** The corporate actions of a symbol, once an adjusted history of it has arrived. */
  getCorporateActionDataSubscriber(key: SymbolKey): Subject<CorporateActionEntity> {
    let actions = this._$corporateActionData.get(key);
    if (!actions) this._$corporateActionData.set(key, (actions = new ReplaySubject(1)));
    return actions;
  }

  /** Takes the quotes that move the bar of today, or lets go of them. */
  subscribeForQuoteUpdate(exgSym: SymbolPair, subscribe: boolean): void {
    this.priceService.sendToPrice(subscribe, Channels.Price, { exgSyms: [exgSym] }, PriceMessageTypes.SnapshotSymbol);
  }

  getChartDataTypeByFrequency(frequency: string): ChartDataType | undefined {
    return chartDataTypes[frequency];
  }

  updateHistoryChart(answer: ParsedPriceAnswer): void {
    try {
      this.updateHistoryChartWebApi(answer);
    } catch (error) {
      this.loggerService.logError('Error occurred while processing chart history data', CATEGORY, error);
    }
  }

  updateIntradayChartWebApi(answer: ParsedPriceAnswer): void {
    try {
      const [token = '', id] = answer.TKN ?? [];
      const [exchange = '', symbol = '', , , purpose = ''] = token.split('~');
      const [mark, frequency = ''] = purpose.split(':');
      if (mark === String(CommonDataTokens.TodayPointForHistoryParams)) {
        this.addTodayPoint(this.series.findForAnswer(symbolKey(exchange, symbol), id), frequency, answer);
      } else {
        this.publishIntraday(this.series.findForAnswer(token, id), answer);
      }
    } catch (error) {
      this.loggerService.logError('Error occurred while processing chart OHLC history data', CATEGORY, error);
    }
  }

  updateTradingStrategyData(answer: CommonDataAnswer<CommonDataRequestKind.TradingStrategies>): void {
    const result = readStrategyResult(answer);
    if (!result) {
      this.loggerService.logWarning('Error processing the request from server side', 'TradingStrategy');
    }
    this.tradingStrategiesDataUpdated$.next(result ?? failedStrategy);
  }

  /** Candles of received points, which stay as they are: the device may be storing them. */
  formatChartData(points: readonly ReceivedPoint[], exgSym: SymbolPair, isHistory: boolean, unitMs: number): Candle[] {
    return toCandles(points, unitMs, this.datesOf(exgSym, isHistory));
  }

  /** The same candles up to the last trade of the symbol, which may begin a new one. */
  addLastTrade(candles: readonly Candle[], stock: StockEntity, frequency: string): readonly Candle[] {
    const { exchangeCode, symbolCode, lastTradePrice, lastTradedDate, lastTradedTime } = stock;
    const isHistory = historyFrequencies.has(frequency);
    const lengthMs = isHistory ? MilliSecondPerDay : (this.frequencyToMillsMapping[frequency] ?? OneMinute);
    const exchange = this.exchangeDataStore.getExchange(exchangeCode);
    const offsetMs = this.priceHelperService.getTimeZoneOffSetByExchange(lastTradedDate, exchange) * OneMinute;
    const timeMs = isHistory
      ? readDate(lastTradedDate, 'YYYYMMDD')
      : momentOfTrade(lastTradedDate, lastTradedTime, offsetMs, this.clock.now());
    const dates = this.datesOf([exchangeCode, symbolCode], isHistory);
    return addTrade(candles, { price: lastTradePrice, timeMs }, lengthMs, dates);
  }

  /** A month is as long as the one in which the application was started. */
  setFrequencyToMillsMapping(): void {
    const month = this.chartPeriodicities['1M'];
    const now = new Date(this.clock.now());
    const days = new Date(now.getFullYear(), now.getMonth() + 1, 0).getDate();
    if (month) month.timeMills = days * MilliSecondPerDay;
    for (const { frequency, timeMills } of Object.values(this.chartPeriodicities)) {
      this.frequencyToMillsMapping[frequency] = timeMills;
    }
  }

  private updateHistoryChartWebApi({ TKN, HIST, STC }: ParsedPriceAnswer): void {
    const [token = '', id] = TKN ?? [];
    const [exchange = '', symbol = '', window = '', adjustment] = token.split('~');
    const exgSym: SymbolPair = [exchange, symbol];
    const series = this.series.findForAnswer(symbolKey(...exgSym), id);
    if (!(series instanceof HistorySeries)) return;
    const { number, isLast } = readWindowToken(window);
    const isFailure = isFailedStatus(STC);
    const candles = isFailure ? null : this.formatChartData(recordsIn(HIST), exgSym, true, MilliSecondPerDay);
    const history = series.takeWindow(number, isLast, candles);
    if (!history) return;
    series.publish(history);
    if (series.reachesToday) this.createTodayPointForHistoryChart(exgSym, history, id);
    if (adjustment === ADJUSTED) void this.publishCorporateActions(exgSym);
  }

  /** The history may end before today: then the trades of today become its last bar. */
  private createTodayPointForHistoryChart(exgSym: SymbolPair, history: readonly Candle[], id?: string): void {
    const last = history.at(-1);
    if (!last || last.utcDateMills + MilliSecondPerDay > this.clock.now()) return;
    const span = { period: ChartPeriod.OneDay, frequency: ChartPeriod.OneMinute };
    const purpose = [CommonDataTokens.TodayPointForHistoryParams, ChartPeriod.OneDay, ChartPeriod.OneYear].join(':');
    const key = generateKey(exgSym, span.frequency, span.period, purpose);
    const token = id === undefined ? key : `${key}|${id}`;
    const mode = String(ChartTimeWindowMode.TimeWindow);
    this.sendIntradayChartRequestWebApi(exgSym, token, { ...span, mode, requiredFields: chartFields });
  }

  private sendIntradayChartRequestWebApi([exg, sym]: SymbolPair, token: string, parameters: PriceParameters): void {
    const chartDataType = this.getChartDataTypeByFrequency(parameters.frequency ?? '');
    this.send({ ...parameters, chartDataType, exg, sym, token }, PriceMessageTypes.ChartIntradayData);
  }

  private send(parameters: PriceParameters, type: PriceMessageTypes): void {
    this.priceService.sendToPrice(true, Channels.SearchServicesApi, parameters, type);
  }

  private addTodayPoint(series: ChartSeries | undefined, frequency: string, answer: ParsedPriceAnswer): void {
    if (!series || isFailedStatus(answer.STC)) return;
    const last = series.candles.at(-1);
    const points = [...recordsIn<ReceivedPoint>(answer['HIST']), ...recordsIn<ReceivedPoint>(answer['REMAIN'])];
    const point = last && calculateLastPoint(points, last, frequency, this.datesOf(symbolOf(series), true));
    if (!point) {
      series.publish(series.candles);
      return;
    }
    const isSameDay = point.actualDate === last.actualDate;
    series.publish([...(isSameDay ? series.candles.slice(0, -1) : series.candles), point]);
  }

  /** After a failure the chart keeps what it has. */
  private publishIntraday(series: ChartSeries | undefined, { HIST, REMAIN, STC }: ParsedPriceAnswer): void {
    if (!series) return;
    if (isFailedStatus(STC)) {
      series.publish(series.candles.length ? series.candles : missingCandles);
      return;
    }
    const exgSym = symbolOf(series);
    const candles = this.formatChartData(recordsIn(HIST), exgSym, false, OneMinute);
    const lengthMs = this.frequencyToMillsMapping[series.key.split('~')[2] ?? ''] ?? OneMinute;
    const dates = this.datesOf(exgSym, false);
    candles.push(...calculateLastCandles(recordsIn(REMAIN), candles.at(-1)?.utcDateMills, lengthMs, dates));
    series.publish(candles);
  }

  private async publishCorporateActions(exgSym: SymbolPair): Promise<void> {
    const entity = await this.corporateActionsStore.getCorporateActionsForSymbol(exgSym);
    entity
      .getDataLoadedObserver()
      .pipe(filter(Boolean), take(1))
      .subscribe(() => {
        this.getCorporateActionDataSubscriber(symbolKey(...exgSym)).next(entity);
      });
  }

  private datesOf([exchangeCode]: SymbolPair, isHistory: boolean): CandleDates {
    return timeMs => ({
      Date: this.priceHelperService.adjustTimeStampByExchange(timeMs, exchangeCode, isHistory),
      actualDate: this.priceHelperService.adjustTimeStamp(timeMs, isHistory),
    });
  }

  private nextId(): string {
    return String(++this.numberOfRequests);
  }

  private forgetAll(): void {
    this.series.clear();
    this._$corporateActionData.clear();
    this.tradingStrategiesDataUpdated$.next(noStrategyResult);
  }
}

function symbolOf({ key }: ChartSeries): SymbolPair {
  const [exchange = '', symbol = ''] = key.split('~');
  return [exchange, symbol];
}
