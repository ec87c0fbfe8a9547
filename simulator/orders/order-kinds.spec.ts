import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderSides, OrderTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import type { TradeRecord } from '../accounts/accounts';
import { BrokerageFixture, CALL, orderData, PUT, SHARE, US_SHARE } from '../testing/brokerage-fixture';

const { ShortSell, BuyToCover, Sell } = OrderSides;
const us = {
  securityAccountNumber: 'S2',
  exchangeCode: 'NSDQ',
  symbolCode: 'ACME',
  orderQuantity: 100,
  orderPrice: 100,
};

function leg(key: string, side: string): TradeRecord {
  const [exchangeCode, symbolCode] = key.split('~');
  return { exchangeCode, symbolCode, side, baseExchange: 'NSDQ' };
}

describe('kinds of orders', () => {
  let brokerage: BrokerageFixture;

  beforeEach(() => {
    brokerage = new BrokerageFixture();
    brokerage.prices.offer(SHARE, 'asks', [250, 1000]);
    brokerage.prices.offer(US_SHARE, 'asks', [100, 1000]);
    brokerage.prices.offer(US_SHARE, 'bids', [99.9, 1000]);
    brokerage.prices.offer(CALL, 'asks', [2.1, 50]);
    brokerage.prices.offer(CALL, 'bids', [2, 50]);
    brokerage.prices.offer(PUT, 'asks', [3.1, 50]);
    brokerage.prices.offer(PUT, 'bids', [3, 50]);
  });

  it('pays a dollar share from a dinar account at the selling rate of the table', () => {
    brokerage.buy({ ...us, securityAccountNumber: 'S1', orderQuantity: 20 });
    brokerage.wait();
    // 2000 USD and 3 USD of fees, of which one makes 0.3 KWD.
    expect(brokerage.cash()).toMatchObject({ balance: 391.589, currency: 'KWD' });
    expect(brokerage.holding(US_SHARE)).toMatchObject({ qty: 20, avgCost: 100, currency: 'USD' });
  });

  it('gives a filled bracket a stop loss and a take profit that shrink each other', () => {
    const prices = { conditionType: 3, bracketStopLoss: 90, bracketTakeProfit: 110 };
    const parent = brokerage.buy({ ...us, ...prices });
    brokerage.wait();
    const children = brokerage.orders.list(['S2']).filter(order => order['clientOrderId'] !== parent);
    expect(children.map(order => [order['orderType'], order['orderStatus'], order['orderQuantity']])).toEqual(
      expect.arrayContaining([
        [OrderTypes.Stop, 'T', 100],
        [OrderTypes.Limit, '0', 100],
      ]),
    );
    expect(brokerage.holding(US_SHARE, 'S2')).toMatchObject({ sellPending: 100, availableQtyForSell: 0 });
    brokerage.prices.cross(US_SHARE, 'BUY', 110, 40);
    brokerage.wait();
    expect(brokerage.orders.list(['S2']).find(order => order['orderType'] === OrderTypes.Stop)).toMatchObject({
      orderQuantity: 60,
    });
    brokerage.prices.trade(US_SHARE, 90);
    brokerage.wait();
    expect(brokerage.holding(US_SHARE, 'S2')).toBeUndefined();
    expect(brokerage.cash('S2')).toMatchObject({ blockAmount: 0 });
    expect(brokerage.orders.list(['S2']).map(order => order['orderStatus'])).toEqual(
      expect.arrayContaining(['2', '4']),
    );
  });

  it('holds back what the larger sale of a bracket sells when the other one is amended or cancelled', () => {
    const prices = { conditionType: 3, bracketStopLoss: 90, bracketTakeProfit: 110 };
    const parent = brokerage.buy({ ...us, ...prices });
    brokerage.wait();
    const exitOf = (type: OrderTypes): unknown =>
      brokerage.orders
        .list(['S2'])
        .find(
          order => order['orderType'] === type && order['clientOrderId'] !== parent && order['orderStatus'] !== 'r',
        )?.['clientOrderId'];
    const { AmendOrder, CancelConditionalOrder } = TradingRequestTypes;
    brokerage.send(AmendOrder, { orgClientOrderId: exitOf(OrderTypes.Stop), orderQuantity: 30 });
    brokerage.wait();
    expect(brokerage.holding(US_SHARE, 'S2')).toMatchObject({ sellPending: 100, availableQtyForSell: 0 });
    brokerage.send(CancelConditionalOrder, { orgClientOrderId: exitOf(OrderTypes.Limit) });
    brokerage.wait();
    expect(brokerage.holding(US_SHARE, 'S2')).toMatchObject({ sellPending: 30, availableQtyForSell: 70 });
  });

  it('sells a holding at its take profit or stop loss, whatever condition came along', () => {
    brokerage.buy(us);
    brokerage.wait();
    const exit = { side: Sell, conditionType: 3, orderCategory: 3, orderType: OrderTypes.StopLimit, condOrderField: 3 };
    const id = brokerage.buy(
      { ...us, ...exit, bracketStopLoss: 95, bracketTakeProfit: 110, stopPrice: 95, maximumPrice: 110 },
      TradingRequestTypes.ConditionalOrder,
    );
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('T');
    expect(brokerage.order(id)).toMatchObject({ orderPrice: 100, orderVal: 9500 });
    brokerage.prices.trade(US_SHARE, 94);
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('T 0 2');
  });

  it('sells short against collateral and frees it when the shares are bought back', () => {
    brokerage.buy({ ...us, side: ShortSell, orderPrice: 99.9 });
    brokerage.wait();
    expect(brokerage.holding(US_SHARE, 'S2')).toMatchObject({ qty: -100, holdingType: 2, avgCost: 99.9 });
    expect(brokerage.cash('S2')).toMatchObject({ balance: 29_974.73, blockAmount: 14_985 });
    brokerage.buy({ ...us, side: BuyToCover });
    brokerage.wait();
    expect(brokerage.holding(US_SHARE, 'S2')).toBeUndefined();
    expect(brokerage.cash('S2')).toMatchObject({ balance: 19_959.73, blockAmount: 0 });
  });

  it('neither sells short beside a holding nor buys back twice', () => {
    const send = (side: string, orderPrice: number) =>
      brokerage.send(TradingRequestTypes.NormalOrder, orderData({ ...us, side, orderPrice })).responseStatus;
    brokerage.buy(us);
    brokerage.wait();
    expect([send(Sell, 120), send(ShortSell, 99.9)]).toEqual([1, 0]);
    brokerage = new BrokerageFixture();
    brokerage.prices.offer(US_SHARE, 'bids', [99.9, 1000]);
    expect(send(ShortSell, 99.9)).toBe(1);
    brokerage.wait();
    expect([send(BuyToCover, 80), send(BuyToCover, 81)]).toEqual([1, 0]);
  });

  it('protects only what is held when a bracket buys back a short position', () => {
    brokerage.send(
      TradingRequestTypes.NormalOrder,
      orderData({ ...us, side: ShortSell, orderPrice: 99.9, orderQuantity: 30 }),
    );
    brokerage.wait();
    const bracket = { conditionType: OrderConditionType.BRACKET, bracketStopLoss: 90 };
    brokerage.buy({ ...us, ...bracket, orderQuantity: 45 });
    brokerage.wait();
    expect(brokerage.holding(US_SHARE, 'S2')).toMatchObject({ qty: 15, sellPending: 15, availableQtyForSell: 0 });
  });

  it('writes a call only on shares that stand behind it', () => {
    const write = { ...us, orderQuantity: 1, orderPrice: 2, optionStrategy: 6, legList: [leg(CALL, ShortSell)] };
    const refused = brokerage.send(TradingRequestTypes.OptionOrder, orderData(write));
    expect(refused.rejectReason).toBe('A call can be written only on shares that you hold');
    brokerage.buy(us);
    brokerage.wait();
    expect(brokerage.send(TradingRequestTypes.OptionOrder, orderData(write)).type).toBe(146);
    brokerage.wait();
    const master = brokerage.accounts.holdings(['S2']).find(holding => holding['isCoveredCallMaster']);
    expect(master).toMatchObject({ symbol: 'ACME', qty: 1, uniqueStrategyID: 'ACME\\25F20\\100_COVERED_CALL' });
    expect(brokerage.holding(US_SHARE, 'S2')).toMatchObject({ qty: 100, availableQtyForSell: 0 });
    expect(brokerage.holding(CALL, 'S2')).toMatchObject({ qty: -1, optionStrategyType: 6 });
  });

  it('tells of a covered call as a whole when it is written and when it is bought back', () => {
    const told: unknown[] = [];
    let sellable: unknown;
    brokerage.accounts.on('holdings', ({ holdings }) => {
      told.push(...holdings.filter(record => record['isCoveredCallMaster']).map(record => record['qty']));
      const shares = holdings.findLast(record => record['symbol'] === 'ACME' && !record['isCoveredCallMaster']);
      sellable = shares?.['availableQtyForSell'];
    });
    brokerage.buy(us);
    brokerage.wait();
    const call = { ...us, orderQuantity: 1, orderPrice: 2, optionStrategy: 6 };
    brokerage.send(TradingRequestTypes.OptionOrder, orderData({ ...call, legList: [leg(CALL, ShortSell)] }));
    brokerage.wait();
    expect([told.at(-1), sellable]).toEqual([1, 0]);
    brokerage.prices.offer(CALL, 'asks', [2, 50]);
    brokerage.send(TradingRequestTypes.OptionOrder, orderData({ ...call, legList: [leg(CALL, BuyToCover)] }));
    brokerage.wait();
    expect(brokerage.holding(CALL, 'S2')).toBeUndefined();
    expect([told.at(-1), sellable]).toEqual([0, 100]);
  });

  it('fills all legs of a strategy or none', () => {
    const legList = [leg(CALL, OrderSides.Buy), leg(PUT, OrderSides.Buy)];
    const data = orderData({ ...us, baseSymbol: 'ACME', orderQuantity: 2, orderPrice: 5, optionStrategy: 3, legList });
    const answer = brokerage.send(TradingRequestTypes.OptionOrder, data);
    const id = String(answer.order['clientOrderId']);
    expect(answer).toMatchObject({ type: 1124, order: { orderStatus: 'A', orderGroup: 1, multilegOrderId: id } });
    expect(id).toMatch(/^O/);
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('0');
    expect(brokerage.holding(CALL, 'S2')).toBeUndefined();
    brokerage.prices.offer(PUT, 'asks', [2.9, 50]);
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('0 2');
    const together = { uniqueStrategyID: 'ACME20250620_STRADDLE_100', optionStrategyType: 3 };
    const holdingsDisplayName = 'ACME 20 Jun 2025 Straddle 100';
    expect(brokerage.holding(CALL, 'S2')).toMatchObject({ qty: 2, ...together, holdingsDisplayName });
    expect(brokerage.orders.find('1', id)).toMatchObject({ averagePrice: 5 });
    expect(brokerage.holding(PUT, 'S2')).toMatchObject({ qty: 2, avgCost: 2.9 });
    expect(brokerage.cash('S2')).toMatchObject({ blockAmount: 0 });
  });

  it.each([
    ['a leg is missing', [leg(CALL, OrderSides.Buy)]],
    ['one is bought and one is sold', [leg(CALL, OrderSides.Buy), leg(PUT, OrderSides.Sell)]],
    ['one contract stands there twice', [leg(CALL, OrderSides.Buy), leg(CALL, OrderSides.Buy)]],
  ])('refuses a strategy of which %s', (_, legList) => {
    const data = orderData({ ...us, baseSymbol: 'ACME', orderQuantity: 1, orderPrice: 5, optionStrategy: 3, legList });
    expect(brokerage.send(TradingRequestTypes.OptionOrder, data).order).toMatchObject({ orderStatus: '8' });
  });

  it('moves the shares at the strike price when a call is exercised', () => {
    brokerage.send(
      TradingRequestTypes.OptionOrder,
      orderData({ ...us, orderQuantity: 1, orderPrice: 2.1, legList: [leg(CALL, '1')] }),
    );
    brokerage.wait();
    const [exchangeCode, symbolCode] = CALL.split('~');
    const data = { portfolioID: 'S2', exchangeCode, symbolCode, orderQuantity: 1 };
    expect(brokerage.send(TradingRequestTypes.OptionExercise, data)).toMatchObject({ type: 1171, responseStatus: 1 });
    brokerage.wait();
    expect(brokerage.orders.exerciseRequests('1', 'S2')).toEqual([{ status: 5, qty: 1 }]);
    expect(brokerage.orders.list(['S2'])).toHaveLength(1);
    brokerage.wait(30_000);
    expect(brokerage.orders.exerciseRequests('1', 'S2')).toEqual([{ status: 4, qty: 1 }]);
    expect(brokerage.holding(CALL, 'S2')).toBeUndefined();
    expect(brokerage.holding(US_SHARE, 'S2')).toMatchObject({ qty: 100, avgCost: 100 });
  });

  it('settles a fund by its amount, and redeems it', () => {
    const data = { portfolioID: 'S2', exchangeCode: 'CFSFUNDS', symbolCode: 'F1', investmentAmount: 1000 };
    const id = String(brokerage.send(TradingRequestTypes.NewFundOrder, { ...data, side: '1' }).order['clientOrderId']);
    brokerage.wait(30_000);
    expect(brokerage.statuses(id)).toBe('2');
    expect(brokerage.holding('CFSFUNDS~F1', 'S2')).toMatchObject({ qty: 80, mktPrice: 1000, investmentAmount: 1000 });
    brokerage.send(TradingRequestTypes.RedeemFundOrder, { ...data, side: '2', investmentAmount: 250 });
    expect(brokerage.holding('CFSFUNDS~F1', 'S2')).toMatchObject({ qty: 80, sellPendingUnits: 20 });
    brokerage.wait(30_000);
    expect(brokerage.holding('CFSFUNDS~F1', 'S2')).toMatchObject({ qty: 60, redeemedAmount: 250 });

    const units = { ...data, side: '2', investmentAmount: 0, orderQuantity: 33.3335 };
    brokerage.send(TradingRequestTypes.RedeemFundOrder, units);
    brokerage.wait(30_000);
    expect(brokerage.holding('CFSFUNDS~F1', 'S2')).toMatchObject({ qty: 26.6665, mktPrice: 333.33 });
    // The worth that is shown stands for all units, although it is rounded.
    brokerage.send(TradingRequestTypes.RedeemFundOrder, { ...data, side: '2', investmentAmount: 333.33 });
    brokerage.wait(30_000);
    expect(brokerage.holding('CFSFUNDS~F1', 'S2')).toBeUndefined();
  });

  it('gives back of a strategy the share of what was put into the rest, with its gain', () => {
    const key = 'CFSFUNDS~S1';
    brokerage.prices.add({ key, assetClass: AssetClassTypes.InvestmentStrategy }, 12.5);
    const data = { portfolioID: 'S2', exchangeCode: 'CFSFUNDS', investmentStrategy: 'S1', symbolCode: 'S1' };
    brokerage.send(TradingRequestTypes.NewInvestmentOrder, { ...data, side: '1', investmentAmount: 1000 });
    brokerage.wait(30_000);
    brokerage.prices.trade(key, 15);
    for (const [investmentAmount, left] of [
      [250, 60],
      [250, 40],
      [500, undefined],
    ]) {
      brokerage.send(TradingRequestTypes.RedeemInvestmentOrder, { ...data, side: '2', investmentAmount });
      brokerage.wait(30_000);
      expect(brokerage.holding(key, 'S2')?.['qty']).toBe(left);
    }
  });

  it('begins with no less than the smallest investment, and then adds anything', () => {
    brokerage.prices.add({ key: 'CFSFUNDS~F2', assetClass: 5, extra: { minInvest: 250 } }, 12.5);
    const invest = (size: TradeRecord) => {
      const data = { portfolioID: 'S2', exchangeCode: 'CFSFUNDS', symbolCode: 'F2', side: '1', ...size };
      return brokerage.send(TradingRequestTypes.NewFundOrder, data).rejectReason;
    };
    const reason = 'The smallest first investment is 250 USD';
    expect([invest({ investmentAmount: 249 }), invest({ orderQuantity: 19 })]).toEqual([reason, reason]);
    expect(invest({ investmentAmount: 250 })).toBeUndefined();
    brokerage.wait(30_000);
    expect(invest({ investmentAmount: 10 })).toBeUndefined();
  });

  it('cancels an investment until it is carried out, and each kind of order only by its own request', () => {
    const { CancelConditionalOrder, CancelFundOrder, CancelOrder, CancelTreasuryBillOrder } = TradingRequestTypes;
    const { NewFundOrder, TreasuryBillOrder } = TradingRequestTypes;
    const cash = brokerage.cash('S2');
    const amount = { portfolioID: 'S2', side: '1', investmentAmount: 1000 };
    for (const [type, symbol, cancelType] of [
      [NewFundOrder, { exchangeCode: 'CFSFUNDS', symbolCode: 'F1' }, CancelFundOrder],
      [TreasuryBillOrder, { exchangeCode: 'UST', symbolCode: 'TB1M' }, CancelTreasuryBillOrder],
    ] as const) {
      const orgClientOrderId = brokerage.send(type, { ...amount, ...symbol }).order['clientOrderId'];
      brokerage.wait(10_000);
      for (const wrongType of [CancelOrder, CancelConditionalOrder]) {
        expect(brokerage.send(wrongType, { orgClientOrderId }).responseStatus).toBe(0);
      }
      expect(brokerage.send(cancelType, { orgClientOrderId }).order).toMatchObject({ orderStatus: '6' });
      brokerage.wait(30_000);
      expect(brokerage.order(String(orgClientOrderId))).toMatchObject({ orderStatus: '4', filledQty: 0 });
    }
    expect(brokerage.cash('S2')).toEqual(cash);
  });

  describe('of bonds', () => {
    const bond = { portfolioID: 'S2', exchangeCode: 'BOND', symbolCode: 'B1', orderType: '2', tifType: 0 };
    const send = (data: TradeRecord) =>
      brokerage.send(TradingRequestTypes.FixedIncomeOrder, {
        ...bond,
        side: '1',
        orderPrice: 98,
        investmentAmount: 10_000,
        ...data,
      });
    const balance = () => Number(brokerage.cash('S2')['balance']);

    it('pay the interest since the last coupon with the price, whatever the number of fills', () => {
      const before = balance();
      const { type, order } = send({});
      // 140 of the 181 days between two coupons of 2.5 %, and 14.70 + 4.90 of fees on the principal.
      expect([type, order]).toMatchObject([
        1117,
        { isin: 'XS0000000011', orderVal: 9800, accruedInterest: 193.37, netOrderValue: 10_012.97, orderStatus: 'A' },
      ]);
      expect(brokerage.cash('S2')['blockAmount']).toBe(10_012.97);
      brokerage.wait();
      expect(brokerage.order(String(order['clientOrderId']))['orderStatus']).toBe('A');
      for (const quantity of [1000, 3000, 6000]) brokerage.prices.cross('BOND~B1', 'SELL', 98, quantity);
      expect(before - balance()).toBeCloseTo(10_012.97, 6);
      expect(brokerage.holding('BOND~B1', 'S2')).toMatchObject({ qty: 10_000, totalCost: 9993.37, avgCost: 98 });
    });

    it('cost nothing but the fees when sold again at the same price', () => {
      const before = balance();
      brokerage.prices.offer('BOND~B1', 'asks', [98, 50_000]);
      const bought = send({}).order;
      brokerage.wait();
      const sale = { side: '2', orderType: '1' };
      expect(send(sale).rejectReason).toBe('Choose the position that you want to sell');
      brokerage.prices.offer('BOND~B1', 'bids', [98, 50_000]);
      const sold = send({ ...sale, positionId: bought['positionId'] }).order;
      brokerage.wait();
      const fees = [bought, sold].flatMap(order => [Number(order['commission']), Number(order['stampDuty'])]);
      expect(before - balance()).toBeCloseTo(
        fees.reduce((sum, fee) => sum + fee),
        6,
      );
      expect(brokerage.holding('BOND~B1', 'S2')).toBeUndefined();
    });

    it('stay with the desk that fills them when they are amended', () => {
      const { clientOrderId: orgClientOrderId } = send({ orderPrice: 90 }).order;
      const amend = (investmentAmount: number) =>
        brokerage.send(TradingRequestTypes.AmendFixedIncomeOrder, { ...bond, orgClientOrderId, investmentAmount });
      brokerage.wait();
      expect(amend(51_000).rejectReason).toBe('Place a new order for this amount');
      expect(amend(12_000).order).toMatchObject({ investmentAmount: 12_000, orderStatus: 'A' });
    });

    it('cost the fees that were told before, for pieces of 100', () => {
      const question = { ...bond, securityAccountNumber: 'S2', orderSide: '1', orderPrice: 98, orderQuantity: 100 };
      expect(brokerage.orders.fees('1', question)).toMatchObject({ value: { commission: 14.7, stampDuty: 4.9 } });
    });
  });

  it('holds a deposit for a contract for difference and books only its result', () => {
    brokerage.prices.offer('STCFD~XAU', 'asks', [2000, 50]);
    const data = { ...us, exchangeCode: 'STCFD', symbolCode: 'XAU', orderQuantity: 2, orderPrice: 2000 };
    brokerage.buy(data, TradingRequestTypes.CFDOrder);
    brokerage.wait();
    expect(brokerage.cash('S2')).toMatchObject({ balance: 19_992, cfdBlock: 4000 });
    brokerage.prices.offer('STCFD~XAU', 'bids', [2010, 50]);
    brokerage.buy({ ...data, side: Sell, orderPrice: 2010 }, TradingRequestTypes.CFDOrder);
    brokerage.wait();
    expect(brokerage.cash('S2')).toMatchObject({ balance: 20_183.96, cfdBlock: 0 });
  });

  it('buys a part of a share for an amount', () => {
    const data = {
      ...us,
      orderQuantity: undefined,
      orderValue: 250,
      agreedToFractionalTrading: 1,
      orderType: OrderTypes.Market,
    };
    const id = brokerage.buy({ ...data, orderPrice: undefined });
    brokerage.wait();
    expect(brokerage.order(id)).toMatchObject({ orderStatus: '2', filledQty: 2.5, isFractionalTrading: 1 });
  });

  it('buys a part of a share within its limit only, for no more than the amount', () => {
    const part = { ...us, orderQuantity: undefined, orderValue: 500, orderPrice: 90, agreedToFractionalTrading: 1 };
    const id = brokerage.buy(part);
    brokerage.wait();
    expect(brokerage.order(id)).toMatchObject({ orderStatus: '0', filledQty: 0, netOrderValue: 501 });
    expect(brokerage.cash('S2')).toMatchObject({ balance: 20_000, blockAmount: 501 });
    brokerage.prices.offer(US_SHARE, 'asks', [89.7, 1000]);
    brokerage.prices.trade(US_SHARE, 89.7);
    brokerage.wait();
    expect(brokerage.order(id)).toMatchObject({ orderStatus: '2', filledQty: 5.5741, netOrderValue: 501 });
    expect(brokerage.cash('S2')).toMatchObject({ balance: 19_499, blockAmount: 0 });
  });

  it('holds back the amount of a fund and its fee, and no more', () => {
    const data = { portfolioID: 'S2', exchangeCode: 'CFSFUNDS', symbolCode: 'F1', investmentAmount: 19_900 };
    const { order } = brokerage.send(TradingRequestTypes.NewFundOrder, data);
    expect(order).toMatchObject({ netOrderValue: 19_999.5 });
    expect(brokerage.cash('S2')).toMatchObject({ buyingPower: 0.5 });
    brokerage.prices.offer('CFSFUNDS~F1', 'asks', [13.7, 1]);
    brokerage.wait(30_000);
    expect(brokerage.cash('S2')).toMatchObject({ balance: 0.5, blockAmount: 0 });
    expect(brokerage.holding('CFSFUNDS~F1', 'S2')).toMatchObject({ totalCost: 19_900, investmentAmount: 19_900 });
  });

  it('pays a treasury bill back with its interest', () => {
    const data = { portfolioID: 'S2', exchangeCode: 'UST', symbolCode: 'TB1M', side: '1', investmentAmount: 1000 };
    expect(
      brokerage.send(TradingRequestTypes.TreasuryBillOrder, { ...data, investmentAmount: 1050 }).rejectReason,
    ).toBe('The amount must be a multiple of 100');
    brokerage.send(TradingRequestTypes.TreasuryBillOrder, data);
    brokerage.wait(30_000);
    expect(brokerage.orders.treasuryBills(['S2'])).toMatchObject([
      { investmentAmount: 1000, valueAtMaturity: 1003.37 },
    ]);
    brokerage.wait(31 * 86_400_000);
    expect(brokerage.orders.treasuryBills(['S2'])).toEqual([]);
    expect(brokerage.cash('S2')).toMatchObject({ balance: 20_003.37 });
  });
});
