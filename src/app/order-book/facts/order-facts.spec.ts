/*
 * Checks which facts of an order are shown, under which names and with which texts. Most cases
 * send an order through the faked answers into the store, open the facts component and read its
 * names or its text. The last one reads the facts directly from an entity made by hand, since it
 * needs a date with a time zone of its own.
 */
import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderRecord } from '@protocol/trade/records';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { readFacts } from '@app/widget-framework/grid/columns';
import { OrderFactsComponent } from './order-facts.component';
import { detailFacts } from './order-facts';

/**
 * The names that a case looks at. Others on the page are left out of the comparison, so a case
 * isn't disturbed by facts it isn't about.
 */
const prices = ['PRICE', 'STOP_PRICE', 'STOP_LOSS', 'TAKE_PROFIT'];
const interest = ['ACCRUED_INTEREST', 'ACCRUED_PROFIT'];
/**
 * The three prices differ, so a level under the wrong name would be noticed: 250 is the limit, 240
 * the stop and 260 the upper level.
 */
const levels = { orderType: OrderTypes.StopLimit, orderPrice: 250, stopPrice: 240, maximumPrice: 260 };
/**
 * Laid over the levels, this makes them a protective sale, whose limit and stop price must not
 * appear next to its levels.
 */
const protective = { conditionType: OrderConditionType.BRACKET, orderCategory: OrderCategory.CONDITIONAL };
const bond = { assetClass: AssetClassTypes.FixedIncome };

describe('the facts of an order', () => {
  async function open(values: Partial<OrderRecord>, symbol: object): Promise<HTMLElement> {
    const desk = new TradingDesk();
    desk.list('1010', symbol);
    // The entity is taken before the order arrives and is filled by the answer below, so the
    // component gets the same object that the store updates.
    const order = TestBed.inject(OrderListDataStore).getOrderDetail('17');
    const place = { clientOrderId: '17', exchange: 'GLF', symbol: '1010', side: OrderSides.Sell };
    const { answers } = desk.surroundings;
    answers.receive(TradeMetaGroups.Trading, OrderResponseTypes.NormalOrder, { orderDetail: { ...place, ...values } });
    return (await desk.open(OrderFactsComponent, { order, facts: detailFacts })).nativeElement as HTMLElement;
  }

  // Each case gives its title, the names expected, the names looked at, the values of the order
  // and those of the symbol.
  it.each<[string, readonly string[], readonly string[], Partial<OrderRecord>, object]>([
    [
      'a sale that protects a holding, at its levels alone',
      ['STOP_LOSS', 'TAKE_PROFIT'],
      prices,
      { ...levels, ...protective },
      {},
    ],
    ['a stop order with a limit', ['PRICE', 'STOP_PRICE'], prices, { ...levels, maximumPrice: 0 }, {}],
    [
      'an order that waits until it is cancelled, or until the brokerage ends it',
      ['EXPIRE_TIME'],
      ['EXPIRE_TIME'],
      { tifType: TifTypes.GOOD_TILL_CANCEL, expireTime: '20270326000000' },
      {},
    ],
    ['a bond', ['ACCRUED_INTEREST'], interest, { accruedInterest: 199.32 }, bond],
    ['a sukuk', ['ACCRUED_PROFIT'], interest, { accruedInterest: 199.32 }, { ...bond, isSharia: true }],
  ])('name each value once, of %s', async (_, expected, names, values, symbol) => {
    const element = await open(values, symbol);
    const shown = [...element.querySelectorAll('dt')].map(name => name.textContent.trim());
    // Compares the order too, and a name that appears twice fails.
    expect(shown.filter(name => names.includes(name))).toEqual(expected);
  });

  it('tell the levels of a protective sale as they were ordered, also between two steps', async () => {
    // The symbol has one decimal place. 240.25 must keep its second one, as rounding would tell
    // another price than the one ordered, while 260 is filled up to 260.0.
    const element = await open({ ...levels, ...protective, stopPrice: 240.25 }, { decimalPlaces: 1 });
    expect(element.textContent).toMatch(/STOP_LOSS\s*240\.25\b.*TAKE_PROFIT\s*260\.0\b/s);
  });

  it('tell the last day that the customer has chosen, where midnight comes before that of UTC too', () => {
    // 21:00 UTC on 30 December is midnight on the 31st, three hours ahead. getTimezoneOffset
    // counts from local time to UTC, hence -180 minutes. Read by UTC the day would be the 30th.
    const midnightInKuwait = Object.assign(new Date('2026-12-30T21:00Z'), { getTimezoneOffset: () => -180 });
    // Made for its setup alone; the entity below doesn't pass through the store.
    new TradingDesk();
    const order = Object.assign(new OrderEntity(), { goodTillDateExpDate: midnightInKuwait });
    const facts = readFacts(detailFacts, order, TestBed.inject(Injector));
    expect(facts.find(({ name }) => name === 'EXPIRE_TIME')?.text).toBe('31-12-2026');
  });
});
