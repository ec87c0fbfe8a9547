import { TestBed } from '@angular/core/testing';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { BrowserNetwork } from '@app/core/connections/browser-network';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { noteCharts } from '../../../testing/drawn-chart';
import { WidgetStage } from '../../../testing/widget-stage';
import { LightChartComponent } from './light-chart.component';

const BANK: SymbolPair = ['GLF', '1010'];
const WALL: SymbolPair = ['GLF', '1011'];
const START = Date.UTC(2025, 5, 4, 9);

interface Drawn {
  readonly series: readonly { readonly data: readonly (readonly number[])[] }[];
}

describe('LightChartComponent', () => {
  let stage: WidgetStage<LightChartComponent>;
  const chart = noteCharts<Drawn>();

  beforeEach(() => {
    stage = new WidgetStage(LightChartComponent);
    stage.stock(BANK, { decimalPlaces: 1 });
  });

  const requests = () => stage.price.requests.filter(({ type }) => type === PriceMessageTypes.ChartIntradayData);
  const asked = (count: number) => vi.waitFor(() => expect(requests()).toHaveLength(count));
  const answer = (request: number, content: object) => {
    stage.price.receive({ MT: 52, TKN: requests()[request]?.parameters.token, ...content });
  };
  const closeOf = (price: number) => ({
    HIST: [{ date: START, openPrice: price, highPrice: price, lowPrice: price, closePrice: price, volume: 1 }],
  });
  /** Open, high, low and close of each candle. */
  const drawn = () => chart.setOption.mock.lastCall?.[0].series[0]?.data.map(([, ...prices]) => prices);

  it('draws the symbol that is shown, whatever comes late', async () => {
    await stage.show(BANK);
    await asked(1);
    await stage.choose(WALL);
    await asked(2);
    answer(1, closeOf(20));
    answer(0, closeOf(10));
    await vi.waitFor(() => expect(drawn()).toEqual([[20, 20, 20, 20]]));
  });

  it('goes on with each trade', async () => {
    await stage.show(BANK);
    await asked(1);
    answer(0, closeOf(10));
    const trade = (lastTradePrice: number, lastTradedTime: string) => {
      stage.stock(BANK).setValues({ lastTradePrice, lastTradedTime, lastTradedDate: '20250604' });
    };
    trade(12, '090459');
    trade(9, '090459');
    trade(11, '090500');
    const candles = [
      [10, 12, 9, 9],
      [11, 11, 11, 11],
    ];
    await vi.waitFor(() => expect(drawn()).toEqual(candles));
    trade(99, '085959');
    await stage.fixture.whenStable();
    expect(drawn()).toEqual(candles);
  });

  it('tells a symbol without trades from an answer that could not be had, and asks again, also once there is a line', async () => {
    await stage.show(BANK);
    await asked(1);
    answer(0, { HIST: [] });
    await vi.waitFor(() => expect(stage.text).toContain('NO_DATA_AVAILABLE'));
    await stage.choose(WALL);
    await asked(2);
    answer(1, { STC: -1 });
    await vi.waitFor(() => expect(stage.text).toContain('DATA_NOT_LOADED'));
    (stage.fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('app-data-state button')?.click();
    await asked(3);
    answer(2, { STC: -1 });
    await vi.waitFor(() => expect(stage.text).toContain('DATA_NOT_LOADED'));
    TestBed.inject(BrowserNetwork).returned.next();
    await asked(4);
  });

  it.each([
    { given: {}, spans: ['5', '15', '60', '1D'], shown: ['5', '1DY'] },
    { given: { periodicity: '15' }, spans: ['5', '15', '60', '1D'], shown: ['15', '5DY'] },
    { given: { periodicity: '30', period: '3MO' }, spans: ['5', '15', '30', '60', '1D'], shown: ['30', '3MO'] },
  ])('shows the span that its host asks for: $given', async ({ given, spans, shown }) => {
    await stage.show(BANK, given);
    const { tradingViewResolutions, periodicity, period } = stage.fixture.componentInstance;
    expect([Object.keys(tradingViewResolutions), [periodicity, period]]).toEqual([spans, shown]);
  });

  it.each([
    { fields: { chartID: 'chartContainerGMS-2' }, delay: 1100 },
    { fields: { chartID: 'chartOnPriceH' }, delay: 300 },
    { fields: { chartID: 'chartOnPriceH', customChartLoadingDelay: 50 }, delay: 50 },
  ])('leaves the page $delay ms for what matters more: $fields', async ({ fields, delay }) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    try {
      const showing = stage.show(BANK, fields);
      await vi.advanceTimersByTimeAsync(delay - 1);
      expect(requests()).toHaveLength(0);
      await vi.advanceTimersByTimeAsync(2);
      expect(requests()).toHaveLength(1);
      await showing;
    } finally {
      vi.useRealTimers();
    }
  });

  it('takes the feed of an exchange whose day is not known, and lets go of it', async () => {
    const feeds = () =>
      stage.price.requests
        .filter(({ type }) => type === PriceMessageTypes.Exchange)
        .map(({ subscribe, parameters }) => [subscribe, parameters.exgs]);
    await stage.show(BANK);
    await asked(1);
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ marketDate: '20250604' });
    await stage.choose(WALL);
    await asked(2);
    expect(feeds()).toEqual([
      [true, ['GLF']],
      [false, ['GLF']],
    ]);
  });
});
