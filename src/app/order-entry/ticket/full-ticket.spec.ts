import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { AccountCategory, Entitlements, HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { MarketStatus } from '@protocol/codes/market-data';
import { OptionStrategyType, coveredCallId } from '@protocol/codes/options';
import { ConditionalOrderFields, OrderConditionType, TrailType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradeRequests } from '@protocol/trade/requests';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { CLOCK } from '@app/core/platform/browser';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceTicks } from '@app/stores/market-data/quotes/price-ticks';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { OrderRules } from '@app/stores/trading/tickets/order-rules.service';
import { isOnMargin } from '@app/stores/trading/tickets/submission-kinds';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { LiteOrderTicketBase } from './lite-order-ticket-base';

const { Buy, BuyToCover, Sell, ShortSell } = OrderSides;
const { Limit, Market, Stop, StopLimit, TrailingStop } = OrderTypes;

const place = {
  exchangeCode: 'GLF',
  symbolCode: '1010',
  securityAccountNumber: 'S1',
  side: OrderSides.Buy,
  orderQuantity: 30,
};

/** A ticket that offers all that the exchange takes. */
@Component({ template: '' })
class FullTicketComponent extends LiteOrderTicketBase {
  protected readonly view = WidgetTypes.AdvOrderTicket;
  protected override isAllowedSymbol(): boolean {
    return true;
  }
}

describe('A ticket for every order', () => {
  let desk: TradingDesk;
  let users: TradeUserDataStore;

  beforeEach(() => {
    OrderEntityRegistry.clear();
    desk = new TradingDesk();
    desk.list('1010');
    desk.quote('1010');
    users = TestBed.inject(TradeUserDataStore);
    users.userEntity.entitlementArray = [Entitlements.BRACKET_ORDERS, Entitlements.CONDITIONAL_ORDERS];
    Object.assign(users.userEntity, { agreedToStopLossTakeProfit: 1, takeProfitLimit: 10, stopLossLimit: 5 });
    offer('GLF', [Market, Limit, Stop, StopLimit, TrailingStop], [TifTypes.DAY_ORDER, TifTypes.GOOD_TILL_DATE]);
  });

  function offer(exchange: string, orderTypes: readonly OrderTypes[], tifTypes: readonly TifTypes[]): void {
    const rules = new Map<string, unknown>(users.exchangeConfigMap.get(exchange));
    rules.set(TradingRuleTypes.OrderType, orderTypes.join()).set(TradingRuleTypes.Tif, tifTypes.join());
    users.exchangeConfigMap = new Map(users.exchangeConfigMap).set(exchange, rules);
  }

  function offerSides(sides: readonly OrderSides[]): void {
    setRule(TradingRuleTypes.OrderSide, sides.join());
  }

  function setRule(type: TradingRuleTypes, value: string): void {
    const rules = new Map<string, unknown>(users.exchangeConfigMap.get('GLF')).set(type, value);
    users.exchangeConfigMap = new Map(users.exchangeConfigMap).set('GLF', rules);
  }

  async function open(outletId = 'area1', order?: object): Promise<FullTicketComponent> {
    const inputs = { widgetId: WidgetTypes.AdvOrderTicket, outletId };
    if (!order) return (await desk.open(FullTicketComponent, inputs)).componentInstance;
    const { componentInstance } = TestBed.inject(MatDialog).open(FullTicketComponent, {
      data: { order },
      hasBackdrop: false,
    });
    await vi.waitFor(() => {
      expect(componentInstance.isSymbolAvailable()).toBe(true);
    });
    return componentInstance;
  }

  function hold(securityAccountNumber: string, qty: number, values: object = {}): void {
    const holding = new HoldingEntity();
    const holdingType = HoldingType.Long;
    holding.setValues({ exchange: 'GLF', symbol: '1010', securityAccountNumber, qty, holdingType, ...values });
    held.push(holding);
    const store = TestBed.inject(PortfolioDataStore);
    const keyOf = (entry: HoldingEntity) => store.generateandGetPortfolioKey(entry);
    vi.spyOn(store, 'getHoldingListWithSymbolKey').mockImplementation(key =>
      held.filter(entry => keyOf(entry) === key),
    );
    vi.spyOn(store, 'getHoldingEntity').mockImplementation((account, key) =>
      held.find(entry => entry.securityAccountNumber === account && keyOf(entry) === key),
    );
    vi.spyOn(store, 'getHoldingList').mockImplementation(account =>
      held.filter(entry => entry.securityAccountNumber === account),
    );
  }
  let held: HoldingEntity[] = [];
  beforeEach(() => (held = []));

  it('begins with the last day that an exchange prefers, and needs one', async () => {
    const now = vi.spyOn(TestBed.inject(CLOCK), 'now').mockReturnValue(new Date(2026, 5, 30, 11).getTime());
    const { orderEntity, entry } = await open();
    const today = new Date(2026, 5, 30);
    expect(orderEntity).toMatchObject({ tifType: TifTypes.GOOD_TILL_DATE, goodTillDateExpDate: today });
    entry.conditions.onConditionDateChange(today);
    const exchange = TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF');
    exchange.setValues({ marketDate: '20260630', marketStatus: MarketStatus.Open });
    now.mockReturnValue(new Date(2026, 6, 1, 0, 10).getTime());
    entry.followMarket();
    expect(orderEntity).toMatchObject({ goodTillDateExpDate: today, condOrderExpDate: today });
    exchange.setValues({ marketStatus: MarketStatus.Close });
    entry.followMarket();
    const tomorrow = new Date(2026, 6, 1);
    expect(orderEntity).toMatchObject({ goodTillDateExpDate: tomorrow, condOrderExpDate: tomorrow });
    entry.onGoodTillDateChange(null);
    expect(entry.validateOrder()).toEqual(['EXPIRY_DATE_EMPTY']);
    entry.onOrderTypeChange(Market); // the exchange prefers another time for it
    expect([orderEntity.tifType, entry.validateOrder()]).toEqual([TifTypes.DAY_ORDER, []]);
  });

  it('goes on insisting on all of an order once enough is typed for that', async () => {
    setRule(TradingRuleTypes.AonEnabled, 'ORDER_VALUE_GREATER_THAN:5');
    const { entry, orderEntity } = await open();
    entry.onOrderPriceChange('250');
    entry.onOrderQuantityChange('20');
    entry.onAllOrNoneChange(true);
    const insists = ['3', '30'].map(text => {
      entry.onOrderQuantityChange(text);
      return TestBed.inject(OrderRules).asSent(orderEntity).isAllOrNoneSelected;
    });
    expect(insists).toEqual([false, true]);
  });

  it('asks for no last day while parts of a share are ordered, and has the one of before for whole ones', async () => {
    const fractional = [{ securityAccountNumber: '*', enabled: true, message: '' }];
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ fractional });
    const { draft, entry, orderEntity } = await open();
    const sent = () => TestBed.inject(OrderRules).asSent(orderEntity).toMessage();
    entry.onGoodTillDateChange(new Date(2030, 5, 30));
    entry.onOrderQuantityChange('1.5');
    expect([draft.terms().expiryDate, entry.validateOrder()]).toEqual([false, []]);
    expect(sent()).toMatchObject({ tifType: TifTypes.DAY_ORDER, expireTime: null });
    entry.onOrderQuantityChange('2');
    expect(sent()).toMatchObject({ tifType: TifTypes.GOOD_TILL_DATE, expireTime: '20300630000000' });
    entry.onOrderQuantityChange('1.5');
    entry.onOrderTypeChange(Market); // the exchange prefers another time for it
    entry.onOrderQuantityChange('2');
    expect(sent()).toMatchObject({ tifType: TifTypes.DAY_ORDER, expireTime: null });
  });

  it('takes what the broker of its own portfolio takes, whatever is chosen in another ticket', async () => {
    users.executingBrokerList = [{ exchange: 'GLF', brokerId: '12', orderType: [Market, Limit].join() }];
    users.userEntity.portfolioList = users.userEntity.portfolioList.map(portfolio =>
      portfolio.securityAccountNumber === 'S2'
        ? { ...portfolio, tradeAccountList: [{ exchange: 'GLF', tradeEnabledStatus: 1, brokerId: '12' }] }
        : portfolio,
    );
    const [first, second] = [await open('area1'), await open('area2')];
    first.entry.onOrderTypeChange(Stop);
    second.entry.onSelectPortfolioChange('S2');
    expect(second.offer.orderTypesList()).toEqual([Market, Limit]);
    first.entry.onSelectPortfolioChange('S1');
    expect([first.offer.orderTypesList().length, first.orderEntity.orderType]).toEqual([5, Stop]);
    first.entry.onSelectPortfolioChange('S2');
    expect(first.orderEntity).toMatchObject({ orderType: Limit, orderPrice: 251 });
  });

  it('trades in the hours that were chosen, whichever portfolio pays, and else in those that its customer prefers', async () => {
    const sessions = ['REG', 'PRE', 'ALL'].map(session => ({ session }));
    const setSessions = (list: readonly object[]) => {
      const rules = new Map<string, unknown>(users.exchangeConfigMap.get('GLF'));
      rules.set(TradingRuleTypes.TradingSessionDetails, list);
      users.exchangeConfigMap = new Map(users.exchangeConfigMap).set('GLF', rules);
    };
    desk.setPreference(Preferences.OrderTicketOutsideRTHOption, '1');
    const { entry, orderEntity } = await open();
    entry.onOrderQuantityChange('30');
    setSessions(sessions); // which come late
    entry.onSelectPortfolioChange('S2');
    expect(orderEntity.isOutsideRTH).toBe(true);
    entry.onOutsideRTHChange(false);
    entry.onSelectPortfolioChange('S1');
    expect(orderEntity.isOutsideRTH).toBe(false);
    entry.onSelectedTradeSessionChange('PRE');
    entry.onSelectPortfolioChange('S2');
    expect(orderEntity).toMatchObject({ isOutsideRTH: false, tradeSession: 'PRE' });
    setSessions(sessions.slice(0, 1));
    entry.onSelectPortfolioChange('S1');
    expect(orderEntity).toMatchObject({ isOutsideRTH: false, tradeSession: 'REG' });
  });

  it('tells the margin of the order as it stands, and none while that is asked for', async () => {
    desk.list('1010', { assetClass: AssetClassTypes.Futures });
    const { entry, orderEntity } = await open();
    entry.onOrderQuantityChange('1');
    const [request] = desk.requests(TradeRequests.InitialMargin).slice(-1);
    desk.answer(request, { initalMarginBefore: 10, initalMarginAfter: 110 });
    await expect.poll(() => orderEntity.initialMargin).toBe(100);
    entry.onOrderQuantityChange('10');
    expect(orderEntity.initialMargin).toBeUndefined();
  });

  it('takes metals for what they were, on margin or paid in full, until the margin of the new figures is known', async () => {
    desk.list('1010', { instrumentType: InstrumentTypeCode.SPOT });
    const { entry, orderEntity } = await open();
    const isOnMarginAfter = async (initalMarginAfter: number) => {
      desk.answer(desk.requests(TradeRequests.InitialMargin).at(-1), { initalMarginBefore: 10, initalMarginAfter });
      await expect.poll(() => orderEntity.initialMargin).toBe(initalMarginAfter - 10);
      entry.onOrderQuantityChange('10');
      return isOnMargin(orderEntity);
    };
    entry.onOrderQuantityChange('1');
    expect([await isOnMarginAfter(110), await isOnMarginAfter(10)]).toEqual([true, false]);
  });

  it.each<[string, OrderTypes, (ticket: FullTicketComponent) => void, string[]]>([
    ['a stop price', Stop, () => undefined, ['STOP_PRICE_ZERO_MSG']],
    ['both prices', StopLimit, ({ entry }) => entry.onOrderPriceChange(''), ['PRICE_ZERO_MSG', 'STOP_PRICE_ZERO_MSG']],
    ['a trail', TrailingStop, () => undefined, ['TRAIL_ZERO_MSG']],
    [
      'a whole condition',
      Limit,
      ({ entry }) => entry.change(() => entry.conditions.onConditionFieldChange(ConditionalOrderFields.Last)),
      ['CONDITION_INCOMPLETE'],
    ],
    [
      "the price that it waits for, if that can't be read",
      Limit,
      ({ entry }) =>
        entry.change(() => {
          entry.conditions.onConditionFieldChange(ConditionalOrderFields.Last);
          entry.conditions.onConditionValueChange('239\u060c5');
        }),
      ['NUMBER_UNREADABLE'],
    ],
    [
      'a bracket around the price',
      Limit,
      ({ entry }) =>
        entry.change(() => {
          entry.conditions.setBracket(true);
          entry.conditions.onBracketPriceChange('takeProfitVal', '250');
          entry.conditions.onBracketPriceChange('stopLossVal', '251');
        }),
      ['TAKE_PROFIT_ABOVE', 'STOP_LOSS_BELOW'],
    ],
    [
      "what it is to disclose, if that can't be read",
      Limit,
      ({ draft, entry }) => {
        vi.spyOn(draft, 'terms').mockReturnValue({ ...draft.terms(), disclosedQuantity: true });
        entry.onDisclosedQuantityChange('1,5');
      },
      ['NUMBER_UNREADABLE'],
    ],
  ])('asks for %s', async (_, orderType, change, problems) => {
    const ticket = await open();
    ticket.entry.onOrderTypeChange(orderType);
    change(ticket);
    expect(ticket.entry.validateOrder()).toEqual(problems);
  });

  it.each([
    [TrailType.ByCurrency, '260'],
    [TrailType.ByPercent, '100'],
  ])('takes no trail with which a sale would never be reached: %s, %s', async (type, trail) => {
    const { entry } = await open();
    entry.onOrderSideChange(Sell);
    entry.onOrderTypeChange(TrailingStop);
    entry.onOrderQuantityChange('5');
    entry.change(() => {
      entry.conditions.onTrailTypeChange(type);
      entry.conditions.onTrailValueChange(trail);
    });
    expect(entry.validateOrder()).toEqual(['TRAIL_TOO_LONG']);
    entry.change(() => entry.conditions.onTrailValueChange('2'));
    expect(entry.validateOrder()).toEqual([]);
  });

  it('understands stop prices and trails in Arabic digits', async () => {
    const { entry, orderEntity } = await open();
    entry.onOrderTypeChange(Stop);
    entry.change(() => entry.conditions.onStopPriceChange('٢٤٠٫٥'));
    entry.change(() => entry.conditions.onTrailValueChange('٢'));
    expect(orderEntity).toMatchObject({ stopPrice: 240.5, trailValue: 2 });
  });

  it('proposes the price for which the order waits: at that of now it might never trade', async () => {
    const { entry, orderEntity } = await open();
    entry.onOrderTypeChange(StopLimit);
    entry.change(() => entry.conditions.onStopPriceChange('260'));
    expect(orderEntity.orderPrice).toBe(260);
    entry.followMarket();
    expect(orderEntity.orderPrice).toBe(260);
    entry.onOrderTypeChange(Limit);
    expect(orderEntity.orderPrice).toBe(251);
    entry.change(() => {
      entry.conditions.onConditionFieldChange(ConditionalOrderFields.Last);
      entry.conditions.onConditionValueChange('240');
    });
    expect(orderEntity.orderPrice).toBe(240);
    entry.onOrderPriceChange('241');
    entry.change(() => entry.conditions.onConditionValueChange('239'));
    expect(orderEntity.orderPrice).toBe(241);
  });

  it('warns of each price of an order that lies between two steps of the exchange', async () => {
    const band = { minPrice: 0, maxPrice: -1, decimalPlaces: 1, tickValue: 0.5 };
    TestBed.inject(PriceTicks).map = new Map([['GLF', [band]]]);
    const { entry, figures, onClickSubmit, orderEntity } = await open();
    entry.onOrderTypeChange(Limit);
    entry.onOrderQuantityChange('10');
    entry.onOrderPriceChange('250');
    await onClickSubmit();
    expect([figures.stepHint(250), orderEntity.warningMessages]).toEqual(['', []]);
    orderEntity.step = 'form';
    entry.conditions.setBracket(true);
    entry.conditions.onBracketPriceChange('stopLossVal', '240.25');
    await onClickSubmit();
    expect(figures.stepHint(orderEntity.stopLossVal)).toBe('PRICE_STEP_IS');
    expect(orderEntity.warningMessages).toEqual(['ADJUST_TICK_VALUE_WARNING0.5']);
  });

  it('lets a bracket follow the price until its own prices are typed, and waits with it for the purchase while a sale is looked at', async () => {
    const { entry, orderEntity } = await open();
    entry.change(() => entry.conditions.setBracket(true));
    entry.onOrderPriceChange('200');
    expect(orderEntity).toMatchObject({
      takeProfitVal: 220,
      stopLossVal: 190,
      conditionType: OrderConditionType.BRACKET,
    });
    entry.change(() => entry.conditions.onBracketPriceChange('takeProfitVal', '230'));
    entry.onOrderPriceChange('100');
    expect(orderEntity).toMatchObject({ takeProfitVal: 230, stopLossVal: 95 });
    entry.onOrderSideChange(Sell);
    const nothing = { isBracketOrderSelected: false, takeProfitVal: null, stopLossVal: null };
    const sent = TestBed.inject(OrderRules).asSent(orderEntity);
    expect(sent).toMatchObject({ ...nothing, conditionType: OrderConditionType.NONE, condOrderField: 0 });
    entry.onOrderSideChange(Buy);
    expect(orderEntity).toMatchObject({ takeProfitVal: 230, stopLossVal: 95 });
  });

  it('gives an order its message anew each time: a condition that was taken off leaves no trace', async () => {
    const { entry, onClickSubmit, steps, orderEntity } = await open();
    entry.change(() => {
      entry.conditions.onConditionFieldChange(ConditionalOrderFields.Last);
      entry.conditions.onConditionValueChange('240');
    });
    void onClickSubmit();
    expect(orderEntity.orderCategory).toBe(OrderCategory.CONDITIONAL);
    await vi.waitFor(() => {
      expect(orderEntity.step).toBe('confirmation');
    });
    steps.back();
    entry.change(() => entry.conditions.onConditionFieldChange(ConditionalOrderFields.None));
    void onClickSubmit();
    expect(orderEntity).toMatchObject({ orderCategory: OrderCategory.NORMAL, conditionType: OrderConditionType.NONE });
  });

  it('sells what its portfolio holds, not what the first one does', async () => {
    hold('S1', 500);
    hold('S2', 40);
    const place = { exchangeCode: 'GLF', symbolCode: '1010', side: Sell };
    const orderOperationModes = OrderTicketMode.invokeFromPortfolioOrderMode;
    const own = await open('', { ...place, orderOperationModes, securityAccountNumber: 'S2', orderQuantity: 40 });
    expect(own.orderEntity).toMatchObject({ securityAccountNumber: 'S2', orderQuantity: 40, side: Sell });
    const any = await open('', { ...place, orderOperationModes });
    expect(any.orderEntity).toMatchObject({ securityAccountNumber: 'S1', orderQuantity: 500 });
  });

  it('sells all of a holding with a part of a share as it offers it, also by value', async () => {
    const fractional = [{ securityAccountNumber: '*', enabled: true, message: '' }];
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ fractional });
    hold('S1', 63.451738);
    const orderOperationModes = OrderTicketMode.invokeFromPortfolioOrderMode;
    const { entry, orderEntity } = await open('', { exchangeCode: 'GLF', symbolCode: '1010', orderOperationModes });
    expect([orderEntity.orderQuantity, entry.validateOrder()]).toEqual([63.4517, []]);
    entry.onSwitchToValue();
    const sent = TestBed.inject(OrderRules).asSent(orderEntity);
    expect(sent).toMatchObject({ byOrderQuantity: true, orderQuantity: 63.4517 });
  });

  it('offers all of a holding with a part of a share also to who sells by value', async () => {
    const fractional = [{ securityAccountNumber: '*', enabled: true, message: '' }];
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ fractional });
    hold('S1', 72.5);
    const { entry, steps } = await open();
    entry.onOrderSideChange(Sell);
    entry.onSwitchToValue();
    steps.begin();
    const next = await open('area2');
    next.entry.onOrderSideChange(Sell);
    expect(next.orderEntity).toMatchObject({ byOrderQuantity: false, orderQuantity: 72.5 });
  });

  it('leaves a number of contracts as it was typed while their value is looked at', async () => {
    desk.list('C1', { assetClass: AssetClassTypes.Options, lotSize: 100 });
    desk.quote('C1');
    const { entry, orderEntity } = await open('', { exchangeCode: 'GLF', symbolCode: 'C1' });
    entry.onOrderQuantityChange('5');
    entry.onSwitchToValue();
    expect(orderEntity).toMatchObject({ orderQuantity: 5, orderValNum: 125.5 });
  });

  it('orders whole lots by their value, however much the market offers', async () => {
    desk.list('1010', { equityMinQty: 100 });
    const { entry, orderEntity } = await open();
    entry.onSwitchToValue();
    desk.quote('1010', { bestAskQty: 850 });
    entry.followMarket();
    expect(orderEntity.orderQuantity).toBe(800);
  });

  it.each([true, false])(
    'buys no part of a share for a portfolio that may have none, by quantity: %s',
    async byQuantity => {
      const fractional = [{ securityAccountNumber: 'S1', enabled: true, message: '' }];
      TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ fractional });
      const { entry, orderEntity } = await open();
      entry.onSelectPortfolioChange('S1');
      entry.onOrderQuantityChange('1.5');
      if (!byQuantity) {
        entry.onSwitchToValue();
        entry.onOrderAmountChange('0.4');
      }
      expect([orderEntity.isFractionalTrading, entry.validateOrder()]).toEqual([true, []]);
      entry.onSelectPortfolioChange('S2');
      expect(orderEntity.isFractionalTrading).toBe(false);
      expect([orderEntity.orderQuantity, entry.validateOrder().length]).toEqual(byQuantity ? [1.5, 1] : [1, 0]);
      entry.onSelectPortfolioChange('S1');
      expect(orderEntity.isFractionalTrading).toBe(true);
    },
  );

  it('buys back what is owed, also where the same portfolio owns the share', async () => {
    offerSides([Buy, Sell, ShortSell, BuyToCover]);
    hold('S1', 500);
    hold('S1', -25, { holdingType: HoldingType.Short });
    const place = { exchangeCode: 'GLF', symbolCode: '1010', securityAccountNumber: 'S1' };
    const orderOperationModes = OrderTicketMode.invokeFromPortfolioOrderMode;
    const { orderEntity } = await open('', { ...place, orderOperationModes, side: BuyToCover });
    expect(orderEntity).toMatchObject({ side: BuyToCover, orderQuantity: 25 });
  });

  it('writes a call on shares that are held, and knows what was written: told like a share, it has no cover', async () => {
    offerSides([Buy, Sell, ShortSell, BuyToCover]);
    const symbolCode = 'ACME\\30B15\\100';
    const share = { underlingStock: 'ACME', underlyingExchange: 'NSDQ' };
    desk.list(symbolCode, { ...share, assetClass: AssetClassTypes.Options, lotSize: 100 });
    // Not every brokerage names the contract in its id.
    hold('S1', -3, { symbol: symbolCode, holdingType: HoldingType.Short, uniqueStrategyID: coveredCallId('ACME') });
    const { entry, figures, onClickSubmit, orderEntity } = await open('', {
      exchangeCode: 'GLF',
      symbolCode,
      side: ShortSell,
    });
    entry.onOrderQuantityChange('1');
    entry.onOrderPriceChange('2.5');
    await onClickSubmit();
    expect(figures.held()).toBe('3');
    expect(orderEntity.toMessage()).toMatchObject({
      optionStrategy: OptionStrategyType.CoveredCall,
      baseSymbol: 'ACME',
      exchangeCode: 'NSDQ',
      legList: [{ symbolCode, exchangeCode: 'GLF', side: ShortSell, orderQuantity: 1, orderPrice: 2.5 }],
    });
  });

  it('sells from the portfolio that holds the symbol, and buys with the one that pays in its currency', async () => {
    hold('S2', 40);
    const accounts = await Promise.all(
      [Sell, Buy].map(async side => (await open('', { exchangeCode: 'GLF', symbolCode: '1010', side })).orderEntity),
    );
    expect(accounts.map(({ securityAccountNumber }) => securityAccountNumber)).toEqual(['S2', 'S1']);
  });

  it('offers for sale what no other order sells, and names what is sold short', async () => {
    hold('S1', 220, { sellPending: 20 });
    hold('S1', -25, { holdingType: HoldingType.Short });
    const { entry, figures, orderEntity } = await open();
    const told = [Sell, ShortSell, BuyToCover].map(side => {
      entry.onOrderSideChange(side);
      return [orderEntity.orderQuantity, figures.held(), figures.isHeldShort(), figures.shortfall()];
    });
    expect(told).toEqual([
      [200, '220', false, ''],
      [0, '25', true, ''],
      [0, '25', true, ''],
    ]);
    held = [];
    entry.onOrderSideChange(ShortSell);
    expect([figures.held(), figures.isHeldShort()]).toEqual(['0', true]);
  });

  it.each([
    ['more than is free', Sell, { qty: 220, sellPending: 20 }, '201', 'SELL_AT_MOST REST_IS_HELD'],
    ['all that is free', Sell, { qty: 220, sellPending: 20 }, '200', undefined],
    ['more than is held', Sell, { qty: 220 }, '221', 'SELL_AT_MOST'],
    ['what is not held', Sell, undefined, '1', 'NOTHING_TO_SELL'],
    ['short', ShortSell, undefined, '1', undefined],
    [
      'more than is owed',
      BuyToCover,
      { qty: -25, buyPending: 5, holdingType: HoldingType.Short },
      '21',
      'BUY_BACK_AT_MOST REST_IS_HELD',
    ],
    ['all that is owed', BuyToCover, { qty: -25, buyPending: 5, holdingType: HoldingType.Short }, '20', undefined],
  ])(
    'says at the quantity whether %s can be closed, before the password is asked',
    async (_, side, own, typed, fault) => {
      TestBed.inject(PortfolioDataStore).portfolioStore.set('S1', new Map());
      if (own) hold('S1', own.qty, own);
      const { entry, onClickSubmit, orderEntity } = await open();
      entry.onOrderSideChange(side);
      entry.onOrderQuantityChange(typed);
      expect(entry.sizeFault()).toBe(fault);
      void onClickSubmit();
      expect(orderEntity.step).toBe(fault ? 'form' : 'checked');
    },
  );

  it('proposes what is left of a holding after a sale, and blames nobody for the quantity of before', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    TestBed.inject(PortfolioDataStore).portfolioStore.set('S1', new Map());
    hold('S1', 220);
    const { entry, orderEntity } = await open();
    entry.onOrderSideChange(Sell);
    held[0]?.setValues({ qty: 199 });
    expect([orderEntity.orderQuantity, entry.sizeFault()]).toEqual([220, undefined]);
    await vi.advanceTimersByTimeAsync(1500);
    vi.useRealTimers();
    expect(orderEntity.orderQuantity).toBe(199);
  });

  it('lets the brokerage decide on a sale while nobody knows what is held', async () => {
    const { entry } = await open();
    entry.onOrderSideChange(Sell);
    entry.onOrderQuantityChange('5');
    expect([entry.sizeFault(), entry.validateOrder()]).toEqual([undefined, []]);
  });

  it('sells a fund of the exchange from the store portfolio that holds it', async () => {
    const { portfolioList } = users.userEntity;
    const [first] = portfolioList;
    const store = { ...first, securityAccountNumber: 'S3', accountCategory: AccountCategory.INVESTMENT };
    users.userEntity.portfolioList = [...portfolioList, store];
    const order = {
      exchangeCode: 'GLF',
      symbolCode: '1010',
      side: Sell,
      securityAccountNumber: 'S3',
      orderQuantity: 3,
    };
    const { orderEntity, offer: offered } = await open('', order);
    expect(orderEntity).toMatchObject({ securityAccountNumber: 'S3', orderQuantity: 3 });
    expect(offered.portfolioList().map(entry => entry.securityAccountNumber)).toContain('S3');
    expect((await open('area9')).offer.portfolioList()).toHaveLength(2);
  });

  it('works on a copy of the order that it amends', async () => {
    const listed = new OrderTicketEntity({
      exchangeCode: 'GLF',
      symbolCode: '1010',
      clientOrderId: '17',
      securityAccountNumber: 'S1',
      isAmendOrder: true,
      side: Buy,
      orderType: Limit,
      tifType: TifTypes.DAY_ORDER,
      orderPrice: 240,
      orderQuantity: 30,
    });
    const ticket = await open('', listed);
    ticket.entry.onOrderPriceChange('200');
    TestBed.inject(MatDialog).closeAll();
    expect(listed).toMatchObject({ orderPrice: 240, orderQuantity: 30, symbolCode: '1010' });
  });

  it.each([
    ['typed', false, '238', 238],
    ['in the market', true, undefined, 240],
    ['proposed', false, undefined, 262],
  ])('has after a look at orders without a price the one that was %s', async (...row) => {
    const [, isAmendOrder, typed, price] = row;
    const { entry, orderEntity } = await open('', { ...place, orderType: Limit, orderPrice: 240, isAmendOrder });
    if (typed) entry.onOrderPriceChange(typed);
    entry.onOrderTypeChange(Market);
    desk.quote('1010', { bestAskPrice: 262 });
    entry.onOrderTypeChange(Limit);
    expect(orderEntity.orderPrice).toBe(price);
  });

  it('changes of an order in the market only what the exchange lets change', async () => {
    const { AmendFields, AmendPriceDisableOrderTypes, AmendTif } = TradingRuleTypes;
    offer('GLF', [Limit, StopLimit], [TifTypes.DAY_ORDER, TifTypes.GOOD_TILL_CANCEL, TifTypes.GOOD_TILL_DATE]);
    const rules = new Map(users.exchangeConfigMap.get('GLF'));
    rules.set(AmendTif, ['0', '1']).set(AmendFields, ['orderQuantity', 'orderPrice']);
    rules.set(AmendPriceDisableOrderTypes, [StopLimit]);
    users.exchangeConfigMap = new Map(users.exchangeConfigMap).set('GLF', rules);
    const terms = { orderPrice: 240, tifType: TifTypes.DAY_ORDER };
    const fixedOf = async (order: object) => {
      const { draft, offer: offered } = await open('', { ...place, ...terms, ...order });
      const fields = (['orderQuantity', 'orderPrice', 'orderType'] as const).filter(field => draft.isFixed(field));
      return [fields, offered.tifTypesList().length];
    };
    expect(await fixedOf({ orderType: Limit, isAmendOrder: true })).toEqual([['orderType'], 2]);
    expect(await fixedOf({ orderType: StopLimit, isAmendOrder: true })).toEqual([['orderPrice', 'orderType'], 2]);
    expect(await fixedOf({})).toEqual([[], 3]);
  });

  it('makes no stop order of one that has a bracket: its stop loss would leave as the stop price', async () => {
    const place = { exchangeCode: 'GLF', symbolCode: '1010', securityAccountNumber: 'S1', side: Buy };
    const bracket = { isBracketOrderSelected: true, conditionType: OrderConditionType.BRACKET, stopLossVal: 190 };
    const order = { ...place, ...bracket, orderType: Limit, orderPrice: 240, orderQuantity: 30, isAmendOrder: true };
    const { offer: offered } = await open('', order);
    expect(offered.orderTypesList().filter(type => !offered.isTypeLocked(type))).toEqual([Market, Limit]);
  });

  it('changes with its own search alone', async () => {
    desk.list('1011');
    desk.quote('1011');
    const order = { exchangeCode: 'GLF', symbolCode: '1010', side: Sell, orderQuantity: 5 };
    const [first, second] = [await open('', order), await open('', order)];
    first.entry.onOrderSideChange(Buy);
    first.changeSymbol(['GLF', '1011']);
    expect(first.orderEntity).toMatchObject({ symbolCode: '1011', side: Buy });
    first.closeDialog();
    expect(second.orderEntity).toMatchObject({ symbolCode: '1010', orderQuantity: 5, side: Sell });
  });

  it('buys another symbol that was found where a short position was to be covered, unless that is short, too', async () => {
    for (const symbol of ['1011', '1012']) {
      desk.list(symbol);
      desk.quote(symbol);
    }
    const short = { holdingType: HoldingType.Short };
    hold('S1', -25, short);
    hold('S1', -10, { ...short, symbol: '1012' });
    const ticket = await open();
    ticket.entry.onOrderSideChange(BuyToCover);
    const sides = ['1012', '1011'].map(symbol => {
      ticket.changeSymbol(['GLF', symbol]);
      return ticket.orderEntity.side;
    });
    expect(sides).toEqual([BuyToCover, Buy]);
  });

  it.each([
    ['ALL', { isOutsideRTH: true, tradeSession: 'REG' }],
    ['OVERNIGHT', { isOvernightSession: true }],
    ['PRE', { isOutsideRTH: false, isOvernightSession: false, tradeSession: 'PRE' }],
  ])('shows of an order to amend its own hours: %s', async (tradeSession, shown) => {
    const place = { exchangeCode: 'GLF', symbolCode: '1010', securityAccountNumber: 'S1', clientOrderId: '17' };
    const terms = { side: Buy, orderType: Limit, orderPrice: 240, tradeSession, tradeSessionRawValue: tradeSession };
    const { orderEntity } = await open('', { ...place, ...terms, isAmendOrder: true });
    expect(orderEntity).toMatchObject(shown);
  });

  it('tells of an order to amend what is filled and what is open, and asks for no less than is filled', async () => {
    const place = { exchangeCode: 'GLF', symbolCode: '1010', securityAccountNumber: 'S1', clientOrderId: '17' };
    const terms = { side: Buy, orderType: Limit, tifType: TifTypes.DAY_ORDER, orderPrice: 240, orderQuantity: 2000 };
    const record = { ...place, exchange: 'GLF', symbol: '1010', ...terms, orderStatus: OrderStatus.PARTIALLY_FILLED };
    const { entry, figures } = await open('', { ...record, filledQty: 300, isAmendOrder: true });
    expect(figures.progress()).toEqual({ filled: '300', open: '1,700' });
    TestBed.inject(OrderListDataStore).updateOrder({ orderDetail: { ...record, filledQty: 800 } }); // it trades on meanwhile
    entry.onOrderQuantityChange('700');
    expect([figures.progress(), entry.sizeFault()]).toEqual([{ filled: '800', open: '0' }, undefined]);
    expect([entry.validateOrder(), entry.sizeFault()]).toEqual([['QTY_BELOW_FILLED'], 'QTY_BELOW_FILLED']);
    entry.onOrderQuantityChange('800');
    expect(entry.validateOrder()).toEqual([]);
  });
});
