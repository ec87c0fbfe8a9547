/*
 * Sends depth frames through a widget stage into the order book chart and checks what reaches the
 * chart's setOption: the axis range and the points of both series. The setup registers the stores,
 * then fills in the exchange and the stock, and shows the symbol last. The tests then write frames
 * with receive and compare a shortened form of the latest options, waiting because drawing follows
 * a message only later.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { writeDepthFrame } from '@protocol/price/depth-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { noteCharts } from '../../../testing/drawn-chart';
import { WidgetStage } from '../../../testing/widget-stage';
import { ProfileViewOrderBookComponent } from './profile-view-order-book.component';

const BANK: SymbolPair = ['GLF', '1010'];

interface Drawn {
  readonly xAxis: { readonly min: number; readonly max: number };
  readonly series: readonly { readonly data: readonly (readonly number[])[] }[];
}

describe('ProfileViewOrderBookComponent', () => {
  let stage: WidgetStage<ProfileViewOrderBookComponent>;
  const chart = noteCharts<Drawn>();

  beforeEach(async () => {
    stage = new WidgetStage(ProfileViewOrderBookComponent);
    TestBed.configureTestingModule({
      providers: [
        { provide: PortfolioDataStore, useValue: { getHoldingEntity: () => undefined } },
        { provide: OrderListDataStore, useValue: { orderList: [], getActiveOrdersForStock: () => [] } },
        ...[ExchangeRateDataStore, OrderTickets, TradeHelperService].map(provide => ({ provide, useValue: {} })),
      ],
    });
    const exchange = TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF');
    exchange.setValues({ offered: '3', enabled: '3', priceSubscriptionLevel: PriceSubscriptionLevels.LevelTwo });
    stage.stock(BANK, { assetClass: AssetClassTypes.Equity, decimalPlaces: 1 });
    await stage.show(BANK);
  });

  /** Rows of [side, row, price, quantity]. */
  function receive(...rows: readonly (readonly [number, number, number, number])[]): void {
    const depth = rows.map(([depthType, depthID, depthValueRaw, depthQtyRaw]) => {
      return { depthType, depthID, depthValueRaw, depthQtyRaw };
    });
    stage.price.receive(writeDepthFrame(PriceMessageTypes.DepthByPriceAllRecords, ...BANK, depth));
  }
  // Shortens the latest options to [[min, max], bids, asks]. Before the first call this gives
  // [[undefined, undefined]] instead of throwing, so isDrawn can go on polling until the expected
  // drawing is there.
  const drawn = () => {
    const { xAxis, series } = chart.setOption.mock.lastCall?.[0] ?? {};
    return [[xAxis?.min, xAxis?.max], ...(series ?? []).map(({ data }) => data)];
  };
  const isDrawn = (...expected: readonly unknown[]) =>
    vi.waitFor(() => {
      expect(drawn()).toEqual(expected);
    });

  it('draws what waits down to each price', async () => {
    // Quantities add up from the best bid downwards: 10 wait at 250, and 10 + 20 = 30 at 249. The
    // points are expected by rising price, so 249 comes first although it arrived second.
    receive([0, 0, 250, 10], [0, 1, 249, 20], [1, 0, 251, 5]);
    const bids = [
      [249, 30],
      [250, 10],
    ];
    await isDrawn([249, 251], bids, [[251, 5]]);
  });

  it('draws a busy book once a second, and its last state always', async () => {
    // Only the interval timers are faked, as the throttling of RxJS runs on setInterval. Promises
    // and timeouts stay real, so whenStable can still settle.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    receive([0, 0, 250, 10], [1, 0, 251, 1]);
    await isDrawn([250, 251], [[250, 10]], [[251, 1]]);
    // Lets the second opened by the first message run out. Otherwise quantity 2 would fall into it
    // and be held back instead of being drawn at once.
    vi.advanceTimersByTime(1000);
    chart.setOption.mockClear();
    const asks = () => chart.setOption.mock.calls.map(([{ series }]) => series[1]?.data);
    for (let quantity = 2; quantity < 10; quantity++) {
      receive([0, 0, 250, 10], [1, 0, 251, quantity]);
      await stage.fixture.whenStable();
    }
    // Quantity 2 opens a new second and is drawn at once, while 3 to 9 are held back. When that
    // second ends, only the latest of them, 9, is drawn.
    expect(asks()).toEqual([[[251, 2]]]);
    vi.advanceTimersByTime(1000);
    await stage.fixture.whenStable();
    expect(asks()).toEqual([[[251, 2]], [[251, 9]]]);
    vi.useRealTimers();
  });

  it('draws a share at its lower limit, for which nobody bids, and says when nobody asks either', async () => {
    receive([1, 0, 200, 7]);
    // With a single price of 200 the axis still needs a width, here 2 to either side. The bids
    // stay an empty series, so the asks keep index 1.
    await isDrawn([198, 202], [], [[200, 7]]);
    // Quantity 0 leaves the book without a row, so the notice takes the place of the chart.
    receive([1, 0, 200, 0]);
    await vi.waitFor(() => {
      expect(stage.text).toContain('MARKET_DEPTH: NO_DATA_AVAILABLE');
    });
  });
});
