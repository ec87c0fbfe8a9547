import { TestBed } from '@angular/core/testing';
import { HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType, OptionType, coveredCallId, strategyId } from '@protocol/codes/options';
import { ConditionOperator, ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { HoldingRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { CLOCK } from '@app/core/platform/browser';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { populateOptionOrder } from '@app/core/trade/request-populater/option-orders';
import { findContract } from '@app/stores/market-data/options/find-contract';
import { OptionDataStore } from '@app/stores/market-data/options/option-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import { OptionOrderEntity, OptionOrderValidationMode } from '@app/stores/trading/orders/option-order-entity';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { holdingRecord } from '@app/stores/trading/portfolio/testing';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { LastStep } from '@app/widget-framework/order-tickets/last-step';
import { OptionEntry } from './option-entry';
import { OptionSummary } from './option-summary';

const { CoveredCall, LongCall, LongPut, LongStraddle, LongStrangle, ShortPut } = OptionStrategyType;
const { Buy, BuyToCover, Sell, ShortSell } = OrderSides;
const { Equal, GreatOrEqual, LessOrEqual } = ConditionOperator;
const [EXPIRY, LATER] = ['20300215', '20300315'];
const underlying = ['NSDQ', 'ACME'] as const;
const call = (strike: number) => `ACME\\30B15\\${strike}`;
const put = (strike: number) => `ACME\\30N15\\${strike}`;

describe('An order for options', () => {
  let desk: TradingDesk;

  beforeEach(() => {
    desk = new TradingDesk();
    const users = TestBed.inject(TradeUserDataStore);
    const tradeAccountList = [{ exchange: 'OPRA', tradeEnabledStatus: 1, brokerId: '9' }];
    users.userEntity.portfolioList = users.userEntity.portfolioList
      .filter(({ cashAccountCurrency }) => cashAccountCurrency === 'USD')
      .map(portfolio => ({ ...portfolio, exchanges: 'NSDQ,OPRA', tradeAccountList }));
    const rules = new Map([
      [TradingRuleTypes.OrderType, '1,2,3,4'],
      [TradingRuleTypes.Tif, '0,1,6'],
    ]);
    users.exchangeConfigMap = new Map([['OPRA', rules]]);
    vi.spyOn(TestBed.inject(TradeHelperService), 'allowEntitlementToCustomer').mockReturnValue(true);
    TestBed.inject(PortfolioDataStore); // takes what is held
    TestBed.inject(OptionDataStore).expiries.get({ underlying, expiry: EXPIRY });
    answer(EXPIRY, [95, 100, 105]);
    quote(call(100), 4, 4.2);
    quote(put(100), 2, 2.1);
  });

  function answer(expiry: string, strikes: readonly number[]): void {
    const dates = [EXPIRY, LATER].map(optionDate => ({ optionDate, term: 'M' }));
    const month = expiry === EXPIRY ? ['B', 'N'] : ['C', 'O'];
    const ROWS = strikes.map(strikePrice => {
      const [ofCall, ofPut] = month.map(letter => contract(`ACME\\30${letter}15\\${strikePrice}`));
      return { optionDate: expiry, term: 'M', rootSymbol: 'ACME', strikePrice, call: ofCall, put: ofPut };
    });
    const parsed = { MT: PriceMessageTypes.OptionChain, TKN: ['NSDQ~ACME', expiry], DATES: dates, ROWS };
    for (const handle of TestBed.inject(PriceAnswerHandlers).find(parsed)) handle(parsed);
  }

  function contract(symbolCode: string): object {
    const kind = { assetClass: AssetClassTypes.Options, currency: 'USD', decimalPlaces: 2, lotSize: 100 };
    return { exchangeCode: 'OPRA', symbolCode, ...kind };
  }

  function quote(symbolCode: string, bestBidPrice: number, bestAskPrice: number): void {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['OPRA', symbolCode]);
    stock.setValues({ bestBidPrice, bestAskPrice });
    stock.wake();
  }

  function hold(...holdingList: readonly HoldingRecord[]): void {
    const data = { isFullList: 1, securityAccountList: ['S2'], holdingList };
    desk.surroundings.answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.Portfolio, data);
  }

  function held(symbolCode: string, values: Partial<HoldingRecord>): HoldingRecord {
    return holdingRecord('S2', `OPRA~${symbolCode}`, { availableQtyForSell: values.qty, ...values });
  }

  function open(symbolCode: string, given: OptionTicketOrder = {}): OptionEntry {
    const entry = TestBed.runInInjectionContext(() => new OptionEntry());
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['OPRA', symbolCode]);
    const expiry = TestBed.inject(OptionDataStore).expiries.find({ underlying, expiry: EXPIRY })?.dataMap[EXPIRY];
    const found = expiry && findContract(expiry, stock);
    if (!found) throw new Error(`There is no ${symbolCode}`);
    entry.begin(found, given);
    return entry;
  }

  /** What would leave now. */
  function sent(entry: OptionEntry): ReturnType<typeof populateOptionOrder> {
    entry.settle();
    return populateOptionOrder({}, entry.draft.order);
  }

  it.each([
    [LongCall, Buy, [call(105)]],
    [LongPut, Buy, [put(105)]],
    [LongStraddle, Buy, [call(105), put(105)]],
    [LongStrangle, Buy, [put(100), call(105)]],
    [ShortPut, ShortSell, [put(105)]],
    [CoveredCall, ShortSell, [call(105)]],
  ])('opens strategy %s on side %s with %o, also at the highest strike', (strategy, side, codes) => {
    const entry = open(call(105));
    entry.draft.changeStrategy(strategy);
    const message = sent(entry);
    expect(message?.optionStrategy).toBe(strategy);
    expect(message?.legList?.map(leg => [leg.symbolCode, leg.side])).toEqual(codes.map(code => [code, side]));
  });

  it.each([
    ['of what is held the chosen side counts', 2, Buy, Buy],
    ['what is held can be sold', 2, Sell, Sell],
    ['what isn’t held can’t be sold', 0, Sell, undefined],
  ])('%s', (_, qty, wanted, side) => {
    if (qty) hold(held(call(100), { qty, holdingType: HoldingType.Long, uniqueStrategyID: 'NONE' }));
    const entry = open(call(100), { orderSide: wanted });
    expect(entry.position.side()).toBe(side);
    if (!side) expect(entry.validateOrder()).toContain('NOTHING_TO_SELL');
    if (side === Sell) expect(entry.terms.quantity()).toBe(2);
  });

  it('does not turn into a sale because of what has just been bought', () => {
    const entry = open(call(100));
    entry.change(() => {
      entry.terms.typeQuantity('2');
    });
    hold(held(call(100), { qty: 2, holdingType: HoldingType.Long, uniqueStrategyID: 'NONE' }));
    expect(entry.position.side()).toBe(Buy);
    entry.beginAgain();
    expect([entry.position.side(), entry.terms.quantity()]).toEqual([Buy, undefined]);
  });

  it.each([
    ['all that is held', '2', Buy, undefined],
    ['a part of it', '1', Sell, 2],
  ])('goes on after %s was sold with what is possible then', (_, sold, side, quantity) => {
    hold(held(call(100), { qty: 2, holdingType: HoldingType.Long, uniqueStrategyID: 'NONE' }));
    const entry = open(call(100), { orderSide: Sell });
    entry.terms.typeQuantity(sold);
    entry.settle();
    entry.beginAgain();
    expect([entry.position.side(), entry.terms.quantity()]).toEqual([side, quantity]);
  });

  it.each([
    [call(100), LongCall, Sell, 'anything'],
    [call(100), CoveredCall, BuyToCover, 'NONE'],
    [put(100), ShortPut, BuyToCover, undefined],
  ])('closes %s of strategy %s on side %s, whatever the id of its holding: %s', (code, selectedStrategy, side, id) => {
    const isShort = side === BuyToCover;
    const holdingType = isShort ? HoldingType.Short : HoldingType.Long;
    hold(held(code, { qty: isShort ? -2 : 2, holdingType, uniqueStrategyID: id }));
    const entry = open(code, { selectedStrategy, orderSide: side, strategyId: id });
    expect([entry.position.side(), entry.terms.quantity()]).toEqual([side, 2]);
  });

  it('goes on with the strategy, strike and side that were just ordered', () => {
    const entry = open(call(100));
    entry.change(() => {
      entry.draft.changeStrategy(ShortPut);
      entry.draft.changeStrike(2, 95);
      entry.terms.typeQuantity('3');
    });
    entry.settle();
    entry.draft.order.clearEntity();
    entry.beginAgain();
    expect(entry.terms.quantity()).toBeUndefined();
    entry.terms.typeQuantity('1');
    expect(sent(entry)).toMatchObject({
      optionStrategy: ShortPut,
      legList: [{ symbolCode: put(95), side: ShortSell }],
    });
  });

  it('closes what is free, and only a strategy that is whole', () => {
    const uniqueStrategyID = strategyId(LongStraddle, 'ACME', [call(95), put(95)]);
    const leg = { qty: 3, uniqueStrategyID, holdingType: HoldingType.Long };
    const given = { selectedStrategy: LongStraddle, strategyId: uniqueStrategyID, orderSide: Sell };
    hold(held(call(95), leg));
    expect(open(call(95), given).position.side()).toBeUndefined();
    hold(held(call(95), { ...leg, availableQtyForSell: 2 }), held(put(95), leg));
    const entry = open(call(95), given);
    expect(entry.terms.quantity()).toBe(2);
    expect(sent(entry)).toMatchObject({ orderQuantity: 2, orderType: OrderTypes.Market });
    expect(entry.draft.order.legsList.map(({ orderSide }) => orderSide)).toEqual([Sell, Sell]);
  });

  it('closes what is held together under any id, at its own strikes', () => {
    const leg = { qty: 3, uniqueStrategyID: 'M-77', optionStrategyType: LongStrangle, holdingType: HoldingType.Long };
    hold(
      held(put(95), { ...leg, optionType: OptionType.Put }),
      held(call(105), { ...leg, optionType: OptionType.Call }),
    );
    const place = { strategyId: 'M-77', securityAccountNumber: 'S2' };
    const entry = open(put(95), { ...place, selectedStrategy: LongStrangle, orderSide: Sell });
    expect(entry.terms.quantity()).toBe(3);
    expect(sent(entry)?.legList?.map(({ symbolCode }) => symbolCode)).toEqual([put(95), call(105)]);
  });

  it('covers calls with free shares alone', () => {
    const shares = (availableQtyForSell: number) =>
      holdingRecord('S2', 'NSDQ~ACME', { qty: 200, availableQtyForSell, holdingType: HoldingType.Long });
    const entry = open(call(105), { selectedStrategy: CoveredCall });
    entry.terms.typeQuantity('1');
    const modes = [0, 99, 100].map(free => {
      hold(shares(free));
      entry.settle();
      return entry.draft.order.validationMode;
    });
    const { CoveredCallValidation, Default } = OptionOrderValidationMode;
    expect(modes).toEqual([CoveredCallValidation, CoveredCallValidation, Default]);
  });

  it.each([
    [ShortPut, '20,000.00 USD'],
    [LongPut, undefined],
  ])('names the money that strategy %s holds back: %s', (selectedStrategy, money) => {
    const entry = open(put(100), { selectedStrategy });
    entry.terms.typeQuantity('2');
    entry.settle();
    const summary = TestBed.runInInjectionContext(() => new OptionSummary(() => entry.draft.order));
    expect(summary.rows().find(({ value }) => value.endsWith(' USD'))?.value).toBe(money);
  });

  it('buys no contract that was written, but closes it', () => {
    const written = { qty: -1, holdingType: HoldingType.Short, uniqueStrategyID: coveredCallId(call(100)) };
    hold(held(call(100), { ...written, availableQtyForSell: 0 }));
    const entry = open(call(100), { orderSide: Buy });
    entry.settle();
    expect(entry.draft.order.validationMode).toBe(OptionOrderValidationMode.SingleLegValidation);
    const closing = open(call(100), { selectedStrategy: CoveredCall, orderSide: BuyToCover });
    expect([closing.position.side(), closing.terms.quantity()]).toEqual([BuyToCover, 1]);
  });

  it('stays the same order while nobody knows whether it has arrived', () => {
    quote(call(105), 2.3, 2.4);
    const entry = open(call(105), { orderSide: Buy });
    entry.terms.typeQuantity('2');
    entry.settle();
    const key = entry.draft.order.generateKey();
    entry.draft.order.step = 'form';
    entry.terms.keepShown(order => (order as OptionOrderEntity).generateKey() === key);
    quote(call(105), 2.5, 2.6);
    entry.followMarket();
    entry.settle();
    expect(entry.draft.order.generateKey()).toBe(key);
    entry.terms.typeQuantity('3');
    expect(entry.terms.price()).toBe(2.6);
  });

  it('keeps a limit that was typed while the same order is looked at without one', () => {
    const entry = open(call(100));
    const { order } = entry.draft;
    entry.terms.typePrice('3.9');
    order.orderType = OrderTypes.Market;
    expect(sent(entry)).not.toHaveProperty('orderPrice');
    order.orderType = OrderTypes.Limit;
    expect(entry.terms.price()).toBe(3.9);
  });

  it('proposes a price as soon as there is one, which follows the market, and keeps what was typed', () => {
    const [untouched, typed] = [open(call(105)), open(call(105))];
    const follow = () => {
      untouched.followMarket();
      typed.followMarket();
      return untouched.terms.price();
    };
    typed.terms.typeQuantity('40');
    typed.terms.typePrice('2.10');
    expect(untouched.terms.price()).toBeUndefined();
    quote(call(105), 2.3, 2.4);
    expect(untouched.terms.price()).toBe(2.4);
    quote(call(105), 2.5, 2.6);
    untouched.isPriceHeld.set(true);
    expect(follow()).toBe(2.4); // not under the customer's hand
    untouched.isPriceHeld.set(false);
    expect(follow()).toBe(2.6);
    untouched.draft.order.step = 'confirmation';
    quote(call(105), 2.7, 2.8);
    expect(follow()).toBe(2.6); // this is what he confirms
    expect([typed.terms.quantity(), typed.terms.price(), typed.terms.value()]).toEqual([40, 2.1, 8400]);
  });

  it('is another one for other contracts, whatever becomes of the one that has left', async () => {
    const entry = open(call(100));
    entry.terms.typeQuantity('2');
    entry.settle();
    entry.draft.order.step = 'confirmation';
    const lastStep = TestBed.runInInjectionContext(() => new LastStep(() => entry.draft.order, {}));
    vi.useFakeTimers();
    void lastStep.submit();
    await vi.advanceTimersByTimeAsync(10_010);
    entry.changeContracts(() => {
      entry.draft.changeStrike(1, 105);
    });
    const listed = { exchange: 'OPRA', symbol: call(100), orderQuantity: 2, orderStatus: '0', clientOrderId: '18' };
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [listed] });
    await vi.advanceTimersByTimeAsync(10);
    vi.useRealTimers();
    expect(desk.messages.at(-1)).toContain('received');
    expect([entry.draft.contracts()[0]?.symbolCode, entry.terms.quantity()]).toEqual([call(105), 2]);
  });

  it('compares the price that another contract waits for anew', () => {
    quote(call(95), 7, 7.2);
    const entry = open(call(105), { orderSide: Buy });
    const wait = (condOrderValue: number) => {
      const condition = { condOrderField: ConditionalOrderFields.Ask, conditionType: OrderConditionType.ADVANCED };
      Object.assign(entry.draft.order, { ...condition, condOrderValue });
    };
    wait(3);
    entry.awaited.choose(GreatOrEqual);
    entry.changeContracts(() => {
      entry.draft.changeStrike(1, 95);
    });
    wait(6);
    expect(sent(entry)?.condOrderOpperatorType).toBe(LessOrEqual);
  });

  it('takes no price that was typed for one contract along to another, but has it again with its own', () => {
    quote(call(95), 7, 7.2);
    hold(held(call(95), { qty: 2, holdingType: HoldingType.Long, uniqueStrategyID: 'NONE' }));
    const entry = open(call(105), { orderSide: Sell });
    entry.terms.typePrice('0.30');
    entry.terms.typeQuantity('1');
    const waiting = { condOrderField: ConditionalOrderFields.Last, conditionType: OrderConditionType.ADVANCED };
    Object.assign(entry.draft.order, { ...waiting, condOrderValue: 0.2 });
    const choose = (strike: number) => {
      entry.changeContracts(() => {
        entry.draft.changeStrike(1, strike);
      });
    };
    choose(95);
    expect([entry.terms.price(), entry.terms.quantity(), entry.draft.order.condOrderValue]).toEqual([7, 1, null]);
    entry.settle(); // a look at its confirmation
    choose(105);
    expect(entry.terms.price()).toBe(0.3);
  });

  it('lets the contract wait whose strike was chosen last', () => {
    const entry = open(call(95));
    entry.draft.changeStrike(1, 100);
    const waiting = { condOrderField: ConditionalOrderFields.Last, condOrderValue: 5 };
    Object.assign(entry.draft.order, { ...waiting, conditionType: OrderConditionType.ADVANCED });
    expect(sent(entry)).toMatchObject({ symbolCode: call(100), orderCategory: OrderCategory.CONDITIONAL });
    entry.draft.changeStrategy(LongStraddle);
    expect(sent(entry)).not.toHaveProperty('condOrderValue');
  });

  it('compares a price that was not reached yet from where the contract stands, until the customer chooses', () => {
    const entry = open(call(100));
    const { draft } = entry;
    const waiting = { condOrderField: ConditionalOrderFields.Ask, conditionType: OrderConditionType.ADVANCED };
    Object.assign(draft.order, { ...waiting, condOrderValue: 5 });
    const operator = () => sent(entry)?.condOrderOpperatorType;
    expect(operator()).toBe(GreatOrEqual);
    quote(call(100), 5.9, 6); // passed since: the order must leave at once, not wait for the way back
    expect(operator()).toBe(GreatOrEqual);
    draft.order.condOrderValue = 5.5;
    expect(operator()).toBe(LessOrEqual);
    quote(call(95), 5, 5.1);
    draft.changeStrike(1, 95);
    expect(operator()).toBe(GreatOrEqual);
    entry.awaited.choose(Equal);
    expect(operator()).toBe(Equal);
  });

  it.each([
    [null, 'CONDITION_INCOMPLETE'],
    [NaN, 'NUMBER_UNREADABLE'],
  ])('does not wait for a price of %s', (condOrderValue, problem) => {
    const entry = open(call(100));
    const waiting = { condOrderField: ConditionalOrderFields.Last, conditionType: OrderConditionType.ADVANCED };
    Object.assign(entry.draft.order, { ...waiting, condOrderValue });
    expect(entry.validateOrder()).toContain(problem);
  });

  it.each([
    [{ condOrderField: ConditionalOrderFields.Ask, condOrderValue: 5 }, []],
    [{ condOrderField: ConditionalOrderFields.Ask, condOrderValue: 4.2 }, ['CONDITION_MET']],
    [{ orderType: OrderTypes.Stop, stopPrice: 5 }, []],
    [{ orderType: OrderTypes.Stop, stopPrice: 4 }, ['STOP_PRICE_REACHED']],
  ])('warns before it leaves that it will not wait: %o', (values, warnings) => {
    const entry = open(call(100));
    Object.assign(entry.draft.order, values);
    entry.draft.contracts()[0]?.setValues({ lastTradePrice: 4.1 });
    entry.settle();
    const summary = TestBed.runInInjectionContext(() => new OptionSummary(() => entry.draft.order));
    expect(summary.warnings()).toEqual(warnings);
  });

  it('is good until the day that was chosen', () => {
    const entry = open(call(100));
    Object.assign(entry.draft.order, {
      tifType: TifTypes.GOOD_TILL_DATE,
      goodTillDateExpDate: new Date(2030, 0, 9),
    });
    expect(sent(entry)).toMatchObject({ tifType: TifTypes.GOOD_TILL_DATE, expireTime: '20300109000000' });
  });

  it('proposes no last day that has passed since its ticket was opened', () => {
    const now = vi.spyOn(TestBed.inject(CLOCK), 'now').mockReturnValue(new Date(2029, 11, 30, 20).getTime());
    const entry = open(call(100));
    entry.draft.order.tifType = TifTypes.GOOD_TILL_DATE;
    expect(sent(entry)).toMatchObject({ expireTime: '20291230000000' });
    now.mockReturnValue(new Date(2029, 11, 31, 9).getTime());
    entry.followMarket();
    expect(sent(entry)).toMatchObject({ expireTime: '20291231000000' });
  });

  it('is not good for longer than its contract', () => {
    const entry = open(call(100));
    const [sooner, later] = entry.draft.expiries().map(({ expTerm }) => expTerm);
    entry.draft.changeExpiry(later ?? '');
    Object.assign(entry.draft.order, {
      tifType: TifTypes.GOOD_TILL_DATE,
      goodTillDateExpDate: new Date(2030, 2, 9),
    });
    entry.draft.changeExpiry(sooner ?? '');
    expect(sent(entry)).toMatchObject({ expireTime: `${EXPIRY}000000` });
  });

  it('keeps type and limit of a straddle that is amended', () => {
    const terms = { side: Buy, orderType: OrderTypes.Limit, orderPrice: 6.1, orderQuantity: 1, tifType: 1 };
    const place = { clientOrderId: '7', multilegOrderId: '7', securityAccountNumber: 'S2' };
    const strategy = { optionStrategy: LongStraddle, strategyId: strategyId(LongStraddle, 'ACME', [call(95)]) };
    const entry = open(call(95), { amended: new OptionOrderEntity({ ...terms, ...place, ...strategy }) });
    expect(entry.validateOrder()).toEqual([]);
    expect(sent(entry)).toMatchObject({ orderType: OrderTypes.Limit, orderPrice: 6.1, orgOptionMasterOrderId: '7' });
  });

  it('amends the sale of a strangle that the brokerage names in its own way at the strikes that are held', () => {
    const long = { qty: 2, holdingType: HoldingType.Long, uniqueStrategyID: 'S-17', optionStrategyType: LongStrangle };
    hold(
      held(put(95), { ...long, optionType: OptionType.Put }),
      held(call(105), { ...long, optionType: OptionType.Call }),
    );
    const own = { side: Sell, clientOrderId: '7', securityAccountNumber: 'S2', optionStrategy: LongStrangle };
    const entry = open(put(95), { amended: new OptionOrderEntity({ ...own, strategyId: 'S-17' }) });
    expect(entry.draft.contracts().map(({ symbolCode }) => symbolCode)).toEqual([put(95), call(105)]);
  });

  it('closes no more than is free, of which its own part is when it is amended', () => {
    hold(held(call(100), { qty: 2, sellPending: 2, availableQtyForSell: 0, holdingType: HoldingType.Long }));
    const own = { side: Sell, clientOrderId: '7', securityAccountNumber: 'S2', optionStrategy: LongCall };
    const terms = { orderType: OrderTypes.Limit, orderPrice: 4, tifType: 1, orderQuantity: 5, filledQty: 3 };
    const entry = open(call(100), { amended: new OptionOrderEntity({ ...own, ...terms }) });
    expect([entry.quantityFault(), entry.validateOrder()]).toEqual([undefined, []]);
    entry.terms.typeQuantity('6');
    expect(entry.validateOrder()).toEqual([entry.quantityFault()]);
    expect(entry.quantityFault()).toBe('SELL_AT_MOST');
  });

  it('tells of an order to amend what is filled and what is open, and asks for no less than is filled', () => {
    const own = { side: Buy, clientOrderId: '7', securityAccountNumber: 'S2', optionStrategy: LongCall };
    const terms = { orderType: OrderTypes.Limit, orderPrice: 4, tifType: 1, orderQuantity: 10, filledQty: 6 };
    const entry = open(call(100), { amended: new OptionOrderEntity({ ...own, ...terms }) });
    entry.terms.typeQuantity('5');
    expect(entry.validateOrder()).toEqual(['QTY_BELOW_FILLED']);
    entry.terms.typeQuantity('7');
    expect(entry.validateOrder()).toEqual([]);
    entry.settle();
    const summary = TestBed.runInInjectionContext(() => new OptionSummary(() => entry.draft.order));
    expect(summary.rows().slice(0, 2)).toEqual([
      { name: 'FILLED_QTY', value: '6' },
      { name: 'OPEN_QTY', value: '1' },
    ]);
  });

  it('has no contract while another expiry is awaited', () => {
    const entry = open(call(100));
    const later = entry.draft.expiries().at(-1);
    entry.draft.changeExpiry(later?.expTerm ?? '');
    expect(entry.draft.contracts()).toEqual([]);
    expect(entry.validateOrder()).toContain('CONTRACT_NOT_FOUND');
    answer(LATER, [90, 99]);
    expect(entry.draft.contracts().map(({ symbolCode }) => symbolCode)).toEqual(['ACME\\30C15\\99']);
  });
});
