import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { ChartPeriod } from '@protocol/codes/market-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ChartTimeWindowMode } from '@app/constants/charts';
import { TimeIntervals } from '@app/config/time-intervals';
import { SessionEndService } from '@app/core/events/session-end.service';
import { PriceSurroundings } from '../testing';
import { Candle } from './candle';
import { ChartDataStore } from './chart-data-store';

const { ChartHistoryData, SnapshotSymbol } = PriceMessageTypes;
const { MilliSecondPerDay: DAY, OneMinute: MINUTE, SecondPerYear } = TimeIntervals;
const ACME: SymbolPair = ['NSDQ', 'ACME'];
const TODAY = Date.UTC(2025, 5, 4);
/** In the afternoon, by the clock of the device: on the same day wherever it is. */
const NOW = new Date(2025, 5, 4, 15).getTime() / 1000;

function point(date: number, price = 10) {
  return { date, openPrice: price, highPrice: price + 1, lowPrice: price - 1, closePrice: price, volume: 100 };
}

/** Daily points as they are sent: newest first, `first` and `last` days before today. */
function days(first: number, last: number) {
  return Array.from({ length: first - last + 1 }, (_, index) => point(TODAY - (last + index) * DAY));
}

describe('ChartDataStore', () => {
  let price: PriceSurroundings;
  let store: ChartDataStore;

  beforeEach(() => {
    price = new PriceSurroundings();
    price.clock.time = NOW * 1000;
    TestBed.configureTestingModule({ providers: price.providers });
    store = TestBed.inject(ChartDataStore);
  });

  const parameters = () => price.requests.map(request => request.parameters);
  const daysAgo = (candles: readonly Candle[] | undefined) =>
    candles?.map(({ utcDateMills }) => (TODAY - utcDateMills) / DAY);

  /** The series that a chart shows, one after the other. */
  function show(stream: ReturnType<ChartDataStore['getChartData']>): (readonly Candle[])[] {
    const shown: (readonly Candle[])[] = [];
    stream.subscribe(candles => shown.push(candles));
    return shown;
  }

  function showIntraday(frequency = ChartPeriod.FiveMinutes) {
    return show(store.getChartData(ACME, ChartPeriod.OneDay, frequency, ChartTimeWindowMode.TimeWindow));
  }

  describe('asks for a history', () => {
    it.each([
      { rows: 100, asked: 200 },
      { rows: 1000, asked: 1000 },
    ])('of $rows rows in one request', ({ rows, asked }) => {
      store.getHistoryData(ACME, rows, 0, NOW, true);
      expect(price.requests).toMatchObject([
        { subscribe: true, channel: Channels.SearchServicesApi, type: ChartHistoryData, parameters: { rows: asked } },
      ]);
      expect(parameters()[0]).toMatchObject({ prm: 'A', sortField: 'TRANSACTION_DATE', endDate: '20250604' });
      expect(parameters()[0]).toMatchObject({ token: '1_E|1', startDate: undefined });
    });

    it('of more rows in windows of three years', () => {
      store.getHistoryData(ACME, 1001, NOW - 7 * SecondPerYear, NOW, false);
      expect(parameters().map(({ token, startDate, endDate, rows }) => [token, startDate, endDate, rows])).toEqual([
        ['1_M|1', '20220605', '20250604', 1000],
        ['2_M|1', '20190606', '20220605', 1000],
        ['3_E|1', '20160606', '20190606', 1000],
      ]);
    });

    it('of a year for every chart of days, weeks or months', () => {
      store.getChartData(ACME, ChartPeriod.FiveYears, ChartPeriod.OneWeek, ChartTimeWindowMode.TimeWindow);
      expect(parameters()).toMatchObject([{ rows: 280, prm: 'L', token: '1_E|1' }]);
    });
  });

  it('joins windows that come in any order, oldest first and the border day once', () => {
    const shown = show(store.getHistoryData(ACME, 5000, NOW - 7 * SecondPerYear, NOW, false));
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~3_E~L|1', HIST: days(6, 4) });
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~1_M~L|1', HIST: days(2, 0) });
    expect(shown).toEqual([]);
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~2_M~L|1', HIST: days(4, 2) });
    expect(shown.map(daysAgo)).toEqual([[6, 5, 4, 3, 2, 1, 0]]);
  });

  it('begins a history after a window that could not be had', () => {
    const shown = show(store.getHistoryData(ACME, 5000, NOW - 7 * SecondPerYear, NOW, false));
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~3_E~L|1', HIST: days(6, 4) });
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~2_M~L|1', STC: -1 });
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~1_M~L|1', HIST: days(2, 0) });
    expect(shown.map(daysAgo)).toEqual([[2, 1, 0]]);
  });

  it('gives each of two charts of a symbol its own series, whichever answer comes first', () => {
    const unadjusted = show(store.getHistoryData(ACME, 200, 0, NOW, false));
    const adjusted = show(store.getHistoryData(ACME, 200, 0, NOW, true));
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~1_E~A|2', HIST: [point(TODAY, 5)] });
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~1_E~L|1', HIST: [point(TODAY, 10)] });
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~1_E~A', HIST: [point(TODAY, 6)] });
    expect([unadjusted, adjusted].map(series => series.map(([candle]) => candle?.close))).toEqual([[10], [5, 6]]);
  });

  it('leaves a history that ended before today as it was', () => {
    const shown = show(store.getHistoryData(ACME, 200, 0, NOW - 700 * 86_400, false));
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~1_E~L|1', HIST: days(702, 701) });
    expect(shown.map(daysAgo)).toEqual([[702, 701]]);
    expect(parameters()).toHaveLength(1);
  });

  it('makes the last bar of a history from the trades of today', () => {
    const shown = show(store.getHistoryData(ACME, 200, 0, NOW, false));
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~1_E~L|1', HIST: days(2, 1) });
    const { token } = parameters()[1] ?? {};
    expect(token).toBe('NSDQ~ACME~1MN~1DY~today_point:1DY:1YR|1');
    const HIST = [point(TODAY + 2 * MINUTE, 12), point(TODAY + MINUTE, 11)];
    price.receive({ MT: 52, TKN: token, HIST, REMAIN: [{ ...point(TODAY + 3 * MINUTE, 9), lowPrice: -1 }] });
    expect(shown.map(daysAgo)).toEqual([
      [2, 1],
      [2, 1, 0],
    ]);
    expect(shown[1]?.at(-1)).toEqual({
      Date: '2025-06-04',
      actualDate: '2025/06/04',
      utcDateMills: TODAY,
      time: TODAY / 1000,
      open: 11,
      high: 13,
      low: 10,
      close: 9,
      value: 9,
      volume: 300,
    });
  });

  it('shows complete candles and those of the minutes since, without empty ones', () => {
    const shown = showIntraday();
    const start = TODAY + 60 * MINUTE;
    const REMAIN = [5, 6, 17].map(minute => point(start + minute * MINUTE, minute));
    price.receive({ MT: 52, TKN: 'NSDQ~ACME~5MN~1DY|1', HIST: [point(start), point(start - 5 * MINUTE)], REMAIN });
    expect(shown[0]?.map(({ actualDate, open, close, volume }) => [actualDate.slice(11), open, close, volume])).toEqual(
      [
        ['00:55:00', 10, 10, 100],
        ['01:00:00', 10, 10, 100],
        ['01:05:00', 5, 6, 200],
        ['01:15:00', 17, 17, 100],
      ],
    );
  });

  it('shows the first candle of a day before it is complete', () => {
    const shown = showIntraday();
    const REMAIN = [8, 6].map(minute => point(TODAY + minute * MINUTE, minute));
    price.receive({ MT: 52, TKN: 'NSDQ~ACME~5MN~1DY|1', HIST: [], REMAIN });
    expect(shown[0]?.map(({ actualDate, open, close }) => [actualDate.slice(11), open, close])).toEqual([
      ['00:05:00', 6, 8],
    ]);
  });

  it('shows no trades as an empty series, and keeps what there is after a failure', () => {
    const shown = showIntraday();
    price.receive({ MT: 52, TKN: 'NSDQ~ACME~5MN~1DY|1', HIST: [], REMAIN: [] });
    price.receive({ MT: 52, TKN: 'NSDQ~ACME~5MN~1DY|1', HIST: [point(TODAY)] });
    price.receive({ MT: 52, TKN: 'NSDQ~ACME~5MN~1DY|1', STC: -1 });
    expect(shown.map(candles => candles.length)).toEqual([0, 1, 1]);
  });

  it('renews the series that two charts share, and ignores an answer that comes late', () => {
    const first = showIntraday();
    const second = showIntraday();
    showIntraday(ChartPeriod.OneMinute);
    price.receive({ MT: 52, TKN: 'NSDQ~ACME~5MN~1DY|2', HIST: [point(TODAY, 2)] });
    price.receive({ MT: 52, TKN: 'NSDQ~ACME~5MN~1DY|1', HIST: [point(TODAY, 1)] });
    expect([first, second].map(series => series.map(([candle]) => candle?.close))).toEqual([[2], [2]]);
  });

  it('never changes an answer, which the device may be storing', () => {
    show(store.getHistoryData(ACME, 200, 0, NOW, false));
    const answer = { MT: 51, TKN: 'NSDQ~ACME~1_E~L|1', HIST: days(3, 0) };
    const before = structuredClone(answer);
    price.receive(answer);
    expect(answer).toEqual(before);
  });

  it('tells the corporate actions of a symbol with its adjusted history, also to who comes later', async () => {
    store.getHistoryData(ACME, 200, 0, NOW, true);
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~1_E~A|1', HIST: days(3, 0) });
    await Promise.resolve();
    price.receive({ MT: 53, TKN: 'NSDQ~ACME', STC: -119 });
    const heard: unknown[] = [];
    store.getCorporateActionDataSubscriber('NSDQ~ACME').subscribe(({ symbolCode, corprateActions }) => {
      heard.push([symbolCode, corprateActions]);
    });
    expect(heard).toEqual([['ACME', []]]);
  });

  it('drops the series that was used least recently, but none that a chart shows', () => {
    const shown = showIntraday();
    const forgotten = store.getHistoryData(ACME, 200, 0, NOW, false);
    for (let count = 0; count < 60; count++) store.getHistoryData(['NSDQ', String(count)], 200, 0, NOW, false);
    price.receive({ MT: 52, TKN: 'NSDQ~ACME~5MN~1DY|1', HIST: [point(TODAY)] });
    price.receive({ MT: 51, TKN: 'NSDQ~ACME~1_E~L|2', HIST: days(3, 0) });
    expect([shown.length, show(forgotten).length]).toEqual([1, 0]);
  });

  it('takes and releases the quotes that move the last bar', () => {
    store.subscribeForQuoteUpdate(ACME, true);
    store.subscribeForQuoteUpdate(ACME, false);
    expect(price.requests).toMatchObject([
      { subscribe: true, channel: Channels.Price, type: SnapshotSymbol, parameters: { exgSyms: [ACME] } },
      { subscribe: false },
    ]);
  });

  it.each([
    {
      name: 'a result',
      answer: {
        STC: 200,
        TRADE_STRATEGY_RESULTS: [
          { trades: 12, wins: 8, losses: 4, commission: 24, grossPercentage: 6.4, netPercentage: -5.125 },
        ],
        TRADE_STRATEGY_CHARTS: [{ date: 1 }],
      },
      result: {
        trades: '12',
        winningTrades: '8',
        loosingTrades: '4',
        commission: '24',
        grossProfit: '6.40%',
        grossProfitCSS: 'green-text',
        netProfit: '−5.13%',
        netProfitCSS: 'red-text',
        pointsArray: [{ date: 1 }],
        errorCode: 1,
      },
    },
    {
      name: 'a failure',
      answer: { STC: -1 },
      result: { trades: '--', netProfit: '--', netProfitCSS: '', errorCode: -1 },
    },
  ])('tells $name of a trading strategy', async ({ answer, result }) => {
    expect(store.tradingStrategiesDataUpdated$.value).toMatchObject({ trades: '', errorCode: 0 });
    price.receive({ MT: 99, TYP: 7, TKN: '1', ...answer });
    expect(store.tradingStrategiesDataUpdated$.value).toMatchObject(result);
    await TestBed.inject(SessionEndService).endSession();
    expect(store.tradingStrategiesDataUpdated$.value.errorCode).toBe(0);
  });

  it('knows how long candles are, a month by the calendar', () => {
    expect(store.frequencyToMillsMapping).toMatchObject({ '1HR': 60 * MINUTE, '1DY': DAY, '1MO': 30 * DAY });
    expect(store.getChartDataTypeByFrequency(ChartPeriod.TwoHours)).toBeUndefined();
  });
});
