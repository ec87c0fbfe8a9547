/*
 * Checks which markers stand for a holding and for open orders, where they stand and what their
 * menus offer. Records of holdings and orders are fed in as answers of the trading side, then a
 * frame passes and the names and places of the markers are compared. The stores are taken from
 * TestBed, while the rules of trading are replaced by plain functions.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { HoldingType } from '@protocol/codes/accounts';
import { OrderSides, OrderStatus } from '@protocol/codes/orders';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradingInquiryResponseTypes } from '@protocol/trade/response-types';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { HoldingSurroundings, holdingRecord } from '@app/stores/trading/portfolio/testing';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { DepthPoints } from './depth-chart';
import { OwnMarkers } from './own-markers';

/**
 * The scale is 100 wide, so a place in per cent is the price less 200: 250 stands at 50, and 200
 * and 300 stand on the edges.
 */
const book: DepthPoints = { bids: [], asks: [], lowest: 200, highest: 300 };
const BANK = 'GLF~1010';

describe('OwnMarkers', () => {
  let trading: HoldingSurroundings;
  let stock: StockEntity;
  let own: OwnMarkers;
  // The rule below reads this variable at each call, so a test can change the answer midway.
  let mayProtect: boolean;

  beforeEach(() => {
    trading = new HoldingSurroundings();
    mayProtect = true;
    const yes = () => true;
    const ofOrders = { isAmendOrderEnable: yes, isCancelOrderEnable: yes };
    const rules = { isTradeEnabledStock: yes, allowBracketOrdersFromHolding: () => mayProtect, ...ofOrders };
    TestBed.configureTestingModule({
      providers: [
        ...trading.allProviders,
        { provide: LocalizationService, useValue: new PriceSurroundings().localization },
        { provide: OrderTickets, useValue: { canOpen: yes } },
        { provide: TradeHelperService, useValue: rules },
      ],
    });
    // The result isn't used: the call creates the store before the login and the first records.
    TestBed.inject(PortfolioDataStore);
    trading.logIn();
    stock = trading.define('GLF', '1010', { currency: 'KWF', decimalPlaces: 1 });
    // The class calls inject() in its fields, so it can be made only in an injection context.
    own = TestBed.runInInjectionContext(() => new OwnMarkers(signal(stock), signal(book)));
  });

  const shown = () => {
    // Records that were just fed in count only after the next frame.
    trading.nextFrame();
    return own.markers().map(({ name, value }) => [name, value]);
  };

  it('shows what was paid in dinars under its price in fils, from the first answer until the last share is sold', () => {
    expect(shown()).toEqual([]);
    trading.holdAll(['S1', 'S2'], holdingRecord('S1', BANK, { qty: 100, avgCost: 0.25 }));
    // A cost of 0.25 dinars is 250 fils, which stands at 50 on the scale.
    expect(shown()).toEqual([['AVG_COST 250.0', 50]]);
    const offered = () => own.markers()[0]?.menu.map(({ name }) => name);
    // Buying names the quantity held and selling its cost: 100 times 0.25 is 25.000.
    expect(offered()).toEqual(['BUY - 100', 'SELL - 25.000', 'BRACKET_ORDER']);
    // A plain variable is no signal. The menu changes because the next record of the holding makes
    // it be computed again.
    mayProtect = false;
    trading.holdNow(holdingRecord('S1', BANK, { qty: 200, avgCost: 0.25 }));
    trading.nextFrame();
    expect(offered()).toEqual(['BUY - 200', 'SELL - 50.000']);
    // The record stays in the store with a quantity of 0 and must not leave a marker behind.
    trading.holdNow(holdingRecord('S1', BANK, { qty: 0, avgCost: 0 }));
    expect(shown()).toEqual([]);
  });

  it('knows a short position, but shows a long one first', () => {
    const short = holdingRecord('S1', BANK, { qty: -300, avgCost: 0.28, holdingType: HoldingType.Short });
    trading.holdAll(['S1', 'S2'], short);
    expect([shown(), own.isShort()]).toEqual([[['AVG_COST 280.0', 80]], true]);
    // The short position is still held. The long one is added beside it and takes its place in the
    // marker.
    trading.holdNow(holdingRecord('S1', BANK, { qty: 100, avgCost: 0.25 }));
    expect([shown(), own.isShort()]).toEqual([[['AVG_COST 250.0', 50]], false]);
  });

  it('shows open orders under their prices, and none that is filled or lies beside the book', () => {
    const order = (clientOrderId: string, orderPrice: number, values: object = {}) => ({
      clientOrderId,
      orderPrice,
      exchange: 'GLF',
      symbol: '1010',
      side: OrderSides.Buy,
      orderQuantity: 10,
      orderStatus: OrderStatus.QUEUED,
      ...values,
    });
    const report = (...orderList: TradeRecord[]) => {
      trading.answers.receive(TradeMetaGroups.TradingInquiry, TradingInquiryResponseTypes.OrderList, { orderList });
    };
    // The orders at 200 and 201 stand at 0 and 1, close enough to share a marker. The one at 300
    // stands at 100, still on the scale, and the one at 199.5 lies below it and is dropped.
    report(order('1', 300), order('2', 200), order('3', 201, { side: OrderSides.Sell }), order('4', 199.5));
    expect(shown()).toEqual([
      ['ORD_SIDE_49 10 @ 200.0, ORD_SIDE_50 10 @ 201.0', 0],
      ['ORD_SIDE_49 10 @ 300.0', 100],
    ]);
    // The filled order takes its marker along, and the shared one at 0 remains.
    report(order('1', 300, { orderStatus: OrderStatus.FILLED }));
    expect(shown()).toHaveLength(1);
  });
});
